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
  useAccountPhone,
  useComplianceInfo,
  useLegalDocuments,
  useRealnameStatus,
  useSubmitRealname,
  useUserGuide,
} from './queries';
