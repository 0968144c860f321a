export { pickLocalizedDoc, type ComplianceInfo, type Proof, type RealnameStatus } from './client';
export {
  useComplianceInfo,
  useLegalDocuments,
  useRealnameStatus,
  useSubmitRealname,
  useUserGuide,
} from './queries';
