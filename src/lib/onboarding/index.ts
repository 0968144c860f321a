export { allDone, doneCount, type Done } from './progress';
export { checkTasks, dismissTasks, obTasks } from './tasks';
