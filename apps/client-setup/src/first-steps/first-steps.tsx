import { today, yearOf } from '@vandrel/core/day';
import { autoIdProps } from '@vandrel/framework/auto-id';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { firmTimeZone } from '../codes';
import { useSetupController } from '../frame/setup-controller';
import { TaskFoot, useTask } from '../frame/task';
import { checklistOf } from './checklists';
import type { Key } from './texts/en';

const idOf = (key: Key) => `vandrel.cso.ready.${key.split('.').at(-1)}`;

/** The first task of an area: a list of what the user should have ready. */
export function FirstSteps() {
  const text = useText<Key>();
  const { area } = useSetupController();
  const { name } = useTask();
  const year = yearOf(today(firmTimeZone));
  return (
    <>
      {checklistOf(name, area.templateName).map(({ title, lists }) => (
        <QelCard
          key={title}
          header={<span {...autoIdProps(`${idOf(title)}.header.caption`)}>{text(title)}</span>}
        >
          {lists.map(({ text: about, items }) => (
            <div key={items[0]} className="setup-ready">
              {about && (
                <h3 {...autoIdProps(`${idOf(title)}.content.description`)}>{text(about, year)}</h3>
              )}
              <ul className="setup-checked">
                {items.map((item) => (
                  <li key={item} {...autoIdProps(idOf(item))}>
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
