export { default } from '../notebook';
