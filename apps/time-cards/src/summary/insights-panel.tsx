import { QelCard } from '@vandrel/framework/kit/card';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import type { InsightsSection } from './insights';

interface InsightsPanelProps {
  sections: readonly InsightsSection[];
  testIdPrefix: string;
}

export function InsightsPanel({ sections, testIdPrefix }: InsightsPanelProps) {
  const text = useText();
  return sections.map(({ title, chips }, index) => (
    <QelCard
      key={title}
      className="time-cards-insights"
      header={title}
      collapsible
      hidden={chips.length === 0}
      autoId={`${testIdPrefix}_${index}`}
    >
      <dl>
        {chips.map(({ id, value, icon, description, subtext }) => (
          <div key={id} data-testid={`${testIdPrefix}.chip_${id}`}>
            <dt>{text(description)}</dt>
            <dd>
              {value}
              {icon && <QelIcon name={icon} />}
              {subtext && <small>{subtext}</small>}
            </dd>
          </div>
        ))}
      </dl>
    </QelCard>
  ));
}
