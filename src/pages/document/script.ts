// A page that is only read.
import { servePage } from '@/pages/kit/script/bridge';
import { drawAll } from '@/pages/kit/script/drawings';

servePage({});
drawAll(document.body);
