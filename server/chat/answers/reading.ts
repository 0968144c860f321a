import type { Script } from '../script';

/** Talks about what someone reads. Asked where something stands, it leads them there, and on to a second place. */
export const companion: Script = {
  fits: ({ command }) => command.workspace_mode === 'immersive_reading',
  async play({ question, places, tell, say, pause }) {
    if (/where|show|哪|找/i.test(question.content)) {
      for (const place of places()) {
        tell({ type: 'tool_result', metadata: { tool_metadata: { reader_action: 'goto', ...place } } });
        await pause(600);
      }
      return say(['It stands here. Read the lines around it, too.', '就在这里，前后几行也值得读一读。']);
    }
    await say([
      'In short: this passage names **what happens** first and **why** after that. Which of the two is unclear?',
      '简单来说，这段话先讲**发生了什么**，再讲**为什么**。你对哪一部分还有疑问？',
    ]);
  },
};
