export {
  fetchComplianceInfo,
  pickLocalizedDoc,
  submitRealname,
  type ComplianceInfo,
  type LegalDocument,
  type LegalType,
  type RealnameStatus,
} from './client';
export {
  useAccountPhone,
  useComplianceInfo,
  useLegalDocuments,
  useRealnameStatus,
  useUserGuide,
} from './queries';
