import { type AppManifest, component } from '@vandrel/framework/manifests';

export const manifest: AppManifest = {
  components: {
    EmergencyContactApp: component(() => import('./emergency-contact-app'), 'EmergencyContactApp'),
  },
};
