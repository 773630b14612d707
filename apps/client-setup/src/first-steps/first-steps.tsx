import { QelCard } from '@vandrel/framework/kit/card';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { templates } from '../codes';
import { useSetup } from '../frame/setup-frame';
import { TaskFoot } from '../frame/task';
import type { Key } from '../texts/en';

interface Section {
  title: Key;
  lists: readonly { title?: Key; items: readonly Key[] }[];
  /** Only where the firm takes over payroll, too. */
  isFullService?: true;
}

const sections: readonly Section[] = [
  {
    title: 'setup.ready.company',
    lists: [
      { title: 'setup.ready.legal', items: ['setup.ready.names', 'setup.ready.addresses'] },
      { title: 'setup.ready.bank', items: ['setup.ready.account', 'setup.ready.routing', 'setup.ready.check'] },
    ],
  },
  { title: 'setup.ready.people', lists: [{ items: ['setup.ready.contact'] }] },
  {
    title: 'setup.ready.payroll',
    isFullService: true,
    lists: [{ title: 'setup.ready.payroll.text', items: ['setup.ready.returns', 'setup.ready.wages', 'setup.ready.liability'] }],
  },
  {
    title: 'setup.ready.other',
    isFullService: true,
    lists: [{ title: 'setup.ready.other.text', items: ['setup.ready.workersComp', 'setup.ready.timeOff', 'setup.ready.garnishments'] }],
  },
];

/** What to have at hand before the rest is entered. */
export function FirstSteps() {
  const text = useText<Key>();
  const { setup } = useSetup();
  const isFullService = setup.template === templates.fullServiceCompany;
  return (
    <>
      {sections
        .filter((section) => isFullService || !section.isFullService)
        .map((section) => (
          <QelCard key={section.title} header={text(section.title)}>
            {section.lists.map(({ title, items }) => (
              <div key={items[0]} className="setup-ready">
                {title && <h3>{text(title)}</h3>}
                <ul className="setup-checked">
                  {items.map((item) => (
                    <li key={item}>
                      <QelIcon name="check" />
                      {text(item)}
                    </li>
                  ))}
                </ul>
              </div>
            ))}
          </QelCard>
        ))}
      <TaskFoot text="setup.ready.continue" />
    </>
  );
}
