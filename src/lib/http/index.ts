export {
  answered,
  answerUnauthorized,
  apiFetch,
  apiUrl,
  appClientHeaders,
  authHeaders,
  fileUrl,
  isApiAddress,
  whileSignedIn,
  wsUrl,
} from './api';
export { serverNow } from './clock';
export {
  count,
  eachOf,
  first,
  list,
  number,
  oneOf,
  parseJson,
  record,
  records,
  text,
  thing,
  things,
  type Json,
} from './readers';
export { errorText, isForbidden, isNotFound, isRefusal, refusalText, RequestError } from './refusal';
export { ask, expectJson, expectOk, readMs, requestJson, segment, send, type JsonRequest } from './request';
export { ensureTokenLoaded, getCachedToken, setApiToken } from './token';
