import { QelCard, type QelCardProps } from '@vandrel/framework/kit/card';

export const StepCard = ({
  children,
  ...card
}: Pick<QelCardProps, 'header' | 'description' | 'children'>) => (
  <QelCard {...card}>
    <div className="setup-fields">{children}</div>
  </QelCard>
);
