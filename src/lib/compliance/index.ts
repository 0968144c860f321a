export {
  fetchComplianceInfo,
  pickLocalizedDoc,
  type ComplianceInfo,
  type LegalDocument,
  type LegalType,
  type Proof,
  type RealnameStatus,
} from './client';
export {
  useComplianceInfo,
  useLegalDocuments,
  useRealnameStatus,
  useSubmitRealname,
  useUserGuide,
} from './queries';
