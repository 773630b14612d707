import { type AppManifest, lazyHostedComponent } from '@vandrel/framework/manifests';

export const manifest: AppManifest = {
  components: {
    EmergencyContactApp: lazyHostedComponent(
      () => import('./emergency-contact-app'),
      'EmergencyContactApp',
    ),
  },
};
