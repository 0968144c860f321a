/*
 * Plays the ways an answer can go wrong or lag, each called up by a phrase in the question. A
 * thrown TurnFailed reaches playTurn, which tells the person its text in their language, with an
 * empty code where none is given.
 */
import { asked, TurnFailed, type Script } from '../script';
import { shortAnswer } from './writing';

export const refused: Script = {
  fits: asked('refuse this chat', '拒绝对话'),
  refusal: { code: 'quota_exceeded', text: ['You have used all questions of today', '今天的提问次数已用完'] },
  // The refusal comes before there is a turn, so nothing is left to play.
  play: async () => undefined,
};

export const forbidden: Script = {
  fits: asked('forbidden topic', '违规内容'),
  async play() {
    throw new TurnFailed(
      [
        'This topic can’t be discussed here. Let’s go on with your studies.',
        '这个话题不便讨论，我们继续学习吧。',
      ],
      'CONTENT_BLOCKED',
    );
  },
};

export const failedAtOnce: Script = {
  fits: asked('fail at once', '立即失败'),
  async play() {
    throw new TurnFailed(['The model is busy', '模型繁忙']);
  },
};

export const failedMidway: Script = {
  fits: asked('fail midway', '中途失败'),
  async play(tutor) {
    await tutor.say(['A derivative tells how fast a function', '导数表示函数变化得有']);
    // The words above are already said, so playTurn keeps them as an answer before it tells the
    // error.
    throw new TurnFailed(['The model stopped answering', '模型停止了回答']);
  },
};

/** Every connection is cut in the middle, and the answer goes on without listeners. */
export const dropped: Script = {
  fits: asked('drop the connection', '断开连接'),
  async play(tutor) {
    await tutor.say(['This sentence begins before the connection drops', '这句话在断线之前开始']);
    tutor.dropConnections();
    await tutor.say([' and ends after it is back.', '，在恢复之后结束。']);
  },
};

export const slow: Script = {
  fits: asked('slow start', '慢速开始'),
  async play(tutor) {
    // Four seconds whatever paceMs is; a stop takes effect once they are over.
    await tutor.pause(4000);
    await tutor.say(shortAnswer);
  },
};
