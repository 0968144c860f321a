// A page that is only read.
import { servePage } from '@/pages/kit/script/bridge';

servePage({});
