import { QelFold } from '@vandrel/framework/kit/fold';
import { useText } from '@vandrel/framework/locale';
import { formats } from '@vandrel/quon/formats';
import { QuonHeader } from '@vandrel/quon/react/header';
import { QuonStatus } from '@vandrel/quon/react/status';
import { withPrefix } from '@vandrel/quon/test-ids';
import { dayIn } from '@vandrel/time/clock';
import type { PersonDetails } from '@vandrel/time/operations';
import { useState } from 'react';
import type { Key } from '../texts/en';

const id = withPrefix('ADMIN_HUB', 'EE_DETAILS', 'EXCEPTIONS_CARD');
const textPrefix = 'vandrel.app.time.admin.employeeDetails';

/** Lists the employee's exceptions, such as a missing punch. */
export function ExceptionsCard({
  eeDetailsData: { exceptions },
}: {
  eeDetailsData: Partial<Pick<PersonDetails, 'exceptions'>>;
}) {
  const text = useText<Key>();
  const [isOpen, setIsOpen] = useState(true);
  if (!exceptions?.length) return null;
  return (
    <section className="qel-card zrt-container" data-vndlautoid={id('CARD')}>
      <QuonHeader>
        <QelFold
          slot="start"
          className="time-person-toggle"
          aria-controls="exceptions-content"
          aria-label={text(`${textPrefix}.exceptions`)}
          open={isOpen}
          onToggle={setIsOpen}
        />
        <h2 slot="caption" data-vndlautoid={id('HEADER')}>
          {text(`${textPrefix}.exceptions`)}
        </h2>
        <p slot="description" data-vndlautoid={id('SUBHEADER')}>
          {text(`${textPrefix}.exceptionsHeaderSubText`)}
        </p>
      </QuonHeader>
      <ul id="exceptions-content" className="time-person-exceptions" hidden={!isOpen}>
        {exceptions.map(({ dateTime, message, isAcknowledged }, index) => (
          <li key={index}>
            <span data-vndlautoid={id('DATE', `${index}`)}>
              {dateTime && formats.date.display(dayIn(dateTime))}
            </span>
            <QuonStatus
              data-variant={isAcknowledged ? 'neutral' : 'warning'}
              data-vndlautoid={id('MESSAGE', `${index}`)}
            >
              {message}
              {isAcknowledged && (
                <span className="sr-only"> ({text(`${textPrefix}.acknowledged`)})</span>
              )}
            </QuonStatus>
          </li>
        ))}
      </ul>
    </section>
  );
}
