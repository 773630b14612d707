export { integratedApplications } from './applications';
export { offers } from './offers';
