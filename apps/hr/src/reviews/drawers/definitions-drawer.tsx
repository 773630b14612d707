import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { QelCard } from '@vandrel/framework/kit/card';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { ScoringMethod } from '../../data/review-records';
import { valuesOf } from '../model/scoring';
import type { Key } from '../texts/en';

const idPrefix = 'vandrel.app.humanresources.scoring.definitions.drawer';

/** Explains each score of a scoring method. */
export const DefinitionsDrawer = observer(function DefinitionsDrawer() {
  const text = useText<Key>();
  const { context: method } = useController(() => new DrawerBase<ScoringMethod>());
  return (
    <DrawerFrame title={<span data-vndlautoid={`${idPrefix}.header`}>{method?.title}</span>}>
      {method && (
        <QelCard
          autoId={`${idPrefix}.card`}
          header={
            <span data-vndlautoid={`${idPrefix}.card.header.label`}>
              {text(`${idPrefix}.header`)}
            </span>
          }
        >
          <ul
            className="reviews-values"
            data-vndlautoid="vandrel.app.humanresources.scoring.definitions.drawer.option.card.content"
          >
            {valuesOf(method).map(({ id, value, title }) => (
              <li key={id}>
                {value} - {title}
              </li>
            ))}
          </ul>
        </QelCard>
      )}
    </DrawerFrame>
  );
});
