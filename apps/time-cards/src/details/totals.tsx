import { QelCard } from '@vandrel/framework/kit/card';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import type { AdminTimeCard } from '@vandrel/time/admin-time-card';
import { displayDuration } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import type { ReactNode } from 'react';
import { type CardSums, sumsOf, totalOf } from './sums';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.totals';
const testIdPrefix = 'vandrel.app.time.timecarddetails.totals';
const cards: readonly (keyof CardSums)[] = [
  'regular',
  'overtime',
  'unpaid',
  'nonWork',
  'differentials',
  'forecasted',
  'levels',
];

interface TotalsProps {
  card: AdminTimeCard;
  preference: TimePreference;
  children?: ReactNode;
}

export function Totals({ card, preference, children }: TotalsProps) {
  const sums = sumsOf(card);
  const hours = (seconds: number) => displayDuration(seconds, preference) || '–';
  return (
    <>
      <KeyFigures>
        {(['regular', 'overtime', 'unpaid', 'nonWork'] as const).map((name) => (
          <KeyFigure key={name} label={`${textPrefix}.${name}` satisfies Key}>
            {hours(totalOf(sums[name]))}
          </KeyFigure>
        ))}
        <KeyFigure label="vandrel.app.time.card.paidHours">{hours(card.TotalPaidHours)}</KeyFigure>
        {children}
      </KeyFigures>
      <div className="card-totals">
        {cards
          .filter((name) => sums[name].length > 0)
          .map((name) => (
            <QelCard
              key={name}
              header={`${textPrefix}.${name}` satisfies Key}
              autoId={`${testIdPrefix}.${name}`}
            >
              <Facts align="end">
                {sums[name].map((sum, index) => (
                  <Fact key={index} label={sum.name}>
                    {hours(sum.seconds)}
                  </Fact>
                ))}
                <Fact label={`${textPrefix}.all`} isTotal>
                  {hours(totalOf(sums[name]))}
                </Fact>
              </Facts>
            </QelCard>
          ))}
      </div>
    </>
  );
}
