import { QelCard, type QelCardProps } from '@vandrel/framework/kit/card';

/** The fields of a step, above its buttons. */
export const StepCard = ({ children, ...card }: Pick<QelCardProps, 'header' | 'description' | 'children'>) => (
  <QelCard {...card}>
    <div className="setup-fields">{children}</div>
  </QelCard>
);
