// A page that is only read.
import { servePage } from '../bridge';

servePage({});
