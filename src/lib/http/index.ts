export {
  answered,
  answerUnauthorized,
  apiFetch,
  apiUrl,
  appClientHeaders,
  authHeaders,
  fileUrl,
  isApiAddress,
  mediaUrl,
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
  type Json,
} from './readers';
export { errorText, isForbidden, refusalText, RequestError } from './refusal';
export { expectJson, expectOk, requestJson, segment, sendJson, type JsonRequest } from './request';
export { ensureTokenLoaded, getCachedToken, setApiToken } from './token';
