/*
 * Serves the legal texts and the user guide, all written here as Markdown. The legal route sends
 * Chinese and English side by side under separate keys and leaves the choice to the client, while
 * the guide route picks one by the request's language. One fixed date serves as updated_at for the
 * texts that have content.
 */
import { inLanguage, type App } from './requests';

const updated_at = '2026-03-01T08:00:00Z';

const terms = `## 一、服务内容

岚途为学生提供 AI 辅导、拍照解题与学习规划。AI 生成的内容仅供学习参考。

## 二、用户行为

- 请勿上传他人的个人信息；
- 请勿发布违法或有害内容。

详情请见[国家网信办](https://www.cac.gov.cn)。`;

/**
 * Not a line by line translation: the table of ages and the bold words are in the English alone.
 */
const termsEn = `## 1. The service

Kestavia gives students AI tutoring, help with photographed problems and learning plans. What the AI writes is **for study only** and may be wrong.

## 2. What we ask of you

- Don't upload personal information of others.
- Don't publish what is illegal or harmful.

| Age | Who agrees |
| --- | --- |
| 14 to 17 | A guardian |
| 18 and older | You |

More at the [Cyberspace Administration](https://www.cac.gov.cn).`;

const privacy = `## 我们收集的信息

手机号用于登录；学习记录用于为您提供辅导。您可以随时导出或删除。`;

const privacyEn = `## What we collect

Your phone number, to sign you in, and your learning records, to tutor you. You can export or delete them at any time.`;

/**
 * Backslashes are doubled because a template literal takes single ones as escapes: “\frac” would
 * begin with a form feed.
 */
const guide = `## 开始提问

在“导师”页输入问题，或拍下题目。公式会自动排版，例如 $x = \\frac{-b \\pm \\sqrt{b^2 - 4ac}}{2a}$。

## 错题本

做错的题会自动收进错题本，随时可以复习。`;

const guideEn = `## Ask a question

Type it on the Tutor tab, or take a photo of the problem. Formulas are typeset, like $x = \\frac{-b \\pm \\sqrt{b^2 - 4ac}}{2a}$.

## Your mistakes

What you got wrong waits in the question bank until you have it right.`;

export function addDocuments(app: App) {
  app.get('/api/system/legal-documents', (c) =>
    c.json({
      terms: { title: '用户协议', content: terms, updated_at },
      terms_en: { title: 'Terms of Service', content: termsEn, updated_at },
      privacy: { title: '隐私政策', content: privacy, updated_at },
      privacy_en: { title: 'Privacy Policy', content: privacyEn, updated_at },
      // The app has a notice of its own, which shows while there is none here.
      minor: { title: '', content: '', updated_at: null },
    }),
  );

  app.get('/api/system/user-guide', (c) =>
    c.json({
      title: inLanguage(c, ['User Guide', '使用指南']),
      content: inLanguage(c, [guideEn, guide]),
      updated_at,
    }),
  );
}
