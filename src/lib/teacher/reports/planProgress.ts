import type { DisplayLevel } from '@/lib/teacher/board/chips';

import type { ReportPlan, ReportPoint } from './studentReport';

/** How many modules of a study plan are done, and where the student is: the first that isn't, counted from 1. */
export function planModuleProgress(
  modules: readonly Pick<ReportPlan['modules'][number], 'name' | 'done' | 'total'>[],
) {
  const isDone = ({ done, total }: { done: number; total: number }) => total > 0 && done >= total;
  const at = modules.findIndex((module) => !isDone(module));
  const current = modules[at];
  return {
    doneModules: modules.filter(isDone).length,
    totalModules: modules.length,
    currentIndex: current ? at + 1 : null,
    currentName: current?.name ?? '',
    kpDone: current?.done ?? 0,
    kpTotal: current?.total ?? 0,
  };
}

const shownPoints = 24;

/** The knowledge points of all plans, each once: it is mastered where it is so in every plan. */
export function flattenKps(plans: readonly Pick<ReportPlan, 'modules'>[]): ReportPoint[] {
  const points = new Map<string, ReportPoint>();
  for (const point of plans.flatMap(({ modules }) => modules.flatMap(({ kps }) => kps))) {
    const { name, mastered, pct } = points.get(point.name) ?? point;
    points.set(name, { name, mastered: mastered && point.mastered, pct: Math.max(pct, point.pct) });
  }
  return [...points.values()].slice(0, shownPoints);
}

/** `weak` names the knowledge points that went wrong in the student's answers. */
export function kpChipLevel({ name, mastered, pct }: ReportPoint, weak: ReadonlySet<string>): DisplayLevel {
  if (weak.has(name)) return 'urg';
  if (mastered) return 'done';
  return pct > 0 ? 'warnc' : 'muted';
}
