/** Commands that school texts use and a typesetter lacks, in the words of those that both of ours know. */
export const macros: Record<string, string> = {
  // Geometry.
  overparen: '\\overset{\\frown}{#1}',
  wideparen: '\\overset{\\frown}{#1}',
  arc: '\\overset{\\frown}{#1}',
  parallelogram: '\\text{▱}',
  Rt: '\\mathrm{Rt}',
  // Functions and numbers.
  abs: '\\left|#1\\right|',
  norm: '\\left\\|#1\\right\\|',
  set: '\\left\\{#1\\right\\}',
  tg: '\\operatorname{tg}',
  ctg: '\\operatorname{ctg}',
  arctg: '\\operatorname{arctg}',
  arccot: '\\operatorname{arccot}',
  sgn: '\\operatorname{sgn}',
  N: '\\mathbb{N}',
  Z: '\\mathbb{Z}',
  Q: '\\mathbb{Q}',
  R: '\\mathbb{R}',
  longdiv: '\\overline{)#1}',
  // Units and words.
  celsius: '^\\circ\\mathrm{C}',
  ohm: '\\Omega',
  permil: '\\text{‰}',
  perthousand: '\\text{‰}',
  mbox: '\\text{#1}',
};
