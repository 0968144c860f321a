export {
  answered,
  answerUnauthorized,
  apiFetch,
  apiUrl,
  appClientHeaders,
  authHeaders,
  isApiAddress,
  mediaUrl,
  whileSignedIn,
  wsUrl,
} from './api';
export { serverNow } from './clock';
export { first, list, number, oneOf, record, text, type Json } from './readers';
export { errorText, readRefusal, refusalText, RequestError, type Refusal } from './refusal';
export { expectJson, expectOk, requestJson, segment, sendJson, type JsonRequest } from './request';
export { ensureTokenLoaded, getCachedToken, setApiToken } from './token';
