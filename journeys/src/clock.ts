import { inject } from 'vitest';
import { setClockAhead } from '../../scripts/clock';

setClockAhead(inject('ahead'));
