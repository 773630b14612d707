import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';

const name = 'vandrel.app.humanresources';

/** The only view of a company that hides its employees' data from the HR services. */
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
