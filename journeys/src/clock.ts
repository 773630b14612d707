import { inject } from 'vitest';
import { setAhead } from '../../vitest.clock';

setAhead(inject('ahead'));
