export { fetchComplianceInfo, type ComplianceInfo } from './client';
export { useComplianceInfo } from './queries';
