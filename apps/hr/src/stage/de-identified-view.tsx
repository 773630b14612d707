import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';

const name = 'vandrel.app.humanresources';

/** Of a company whose people are unknown here there is nothing else to see. */
export const DeIdentifiedView = () => (
  <div data-vndlautoid={name}>
    <QelUnifiedHeader titleKey={`${name}.title`} autoId={`${name}.header`} bordered />
    <QelEmptyStateMessage
      icon="lock-locked"
      title={`${name}.stage.deidentify.title`}
      description={`${name}.stage.deidentify.subtitle`}
      autoId={`${name}.stage.deidentify`}
    />
  </div>
);
