// A page that is only read.
import { servePage } from '@/pages/bridge';

servePage({});
