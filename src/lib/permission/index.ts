export { saveImageToGallery } from './gallery';
export {
  answerPurpose,
  explainPermissionPurpose,
  usePurposeToExplain,
  type PermissionPurposeKind,
} from './purpose';
