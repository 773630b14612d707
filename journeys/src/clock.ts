import { inject } from 'vitest';
import { setAhead } from '../../scripts/clock';

setAhead(inject('ahead'));
