export { sendFeedback, sendReport, type ReportReceipt } from './client';
export { copySupportLink, openReportingCentre, openWechatSupport } from './contact';
export { pickEvidence, type Evidence } from './evidence';
export { alertFailure } from './failure';
