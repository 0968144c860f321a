export { pickDocuments } from './documents';
export { forUploads, type PickedFile } from './intake';
export {
  fetchChatAttachmentLimits,
  splitByAttachmentLimits,
  toKb,
  toMb,
  type AttachmentLimits,
} from './limits';
export { chooseFromGallery, compressPickedPhoto, type CompressedPhoto, type RawPhoto } from './photo';
export { useIntake, type CapturedPhoto } from './useIntake';
export { createPhotoReview, type Review, type TakePhoto } from './photoReview';
