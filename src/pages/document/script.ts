// A page that is only read.
import { servePage } from '@/pages/kit/script/bridge';
import { drawAll } from '@/pages/kit/script/drawings';
import { fitTexts } from '@/pages/kit/script/fit';

servePage({});
drawAll(document.body);
document.body.classList.add('content');
fitTexts();
