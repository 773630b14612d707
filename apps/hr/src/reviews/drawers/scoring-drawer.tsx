import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { observer } from 'mobx-react-lite';
import type { ScoringMethod } from '../../data/review-records';
import { scoringAnalytics } from '../analytics/wizard-analytics';
import { questionSetupFactsOf } from '../analytics/words';
import { methodOf, scoreRange } from '../model/scoring';
import type { DefinitionDrawerContext } from './open-drawer';

interface Choice {
  /** Undefined only if there are no methods to choose from. */
  method: ScoringMethod | undefined;
}

const idPrefix = 'vandrel.app.humanresources.drawers';

const scoring = () => {
  const told = () => {
    const { draft, type } = edit.context!;
    return [
      questionSetupFactsOf(draft.review, type),
      draft.methods.length,
      edit.value?.method?.title ?? '',
    ] as const;
  };
  const edit = new EditDrawer<Choice, DefinitionDrawerContext>({
    open: ({ draft, type }) => ({
      method: methodOf(draft.review.definitions[type]!, draft.methods),
    }),
    save({ method }, { draft, type }) {
      if (!method) return;
      scoringAnalytics.apply(...told(), method.id <= 0);
      draft.change(({ definitions }) => {
        const { id: scoringMethodId, reviewScoringMethodId } = method;
        Object.assign(definitions[type]!, { scoringMethodId, reviewScoringMethodId });
      });
    },
    onLeft: ({ cause }) =>
      cause !== 'saved' && scoringAnalytics.cancel(...told(), cause === 'cancel'),
  });
  return edit;
};

export const ScoringDrawer = observer(function ScoringDrawer() {
  const edit = useController(scoring);
  return (
    <EditDrawerFrame
      edit={edit}
      title="vandrel.app.humanresources.scoring.options.drawer.header"
      save="qel.core.label.apply"
    >
      {({ method: chosen }) => {
        const { draft, type } = edit.context!;
        const of = questionSetupFactsOf(draft.review, type);
        const { methods } = draft;
        const choose = (method: ScoringMethod) => {
          scoringAnalytics.choose(of, methods.length, method.title, method.id === chosen?.id);
          edit.change({ method });
        };
        const write = (method?: ScoringMethod) => {
          if (!method) {
            scoringAnalytics.openCustom();
            scoringAnalytics.openCustomOf(of, methods.length);
          }
          void edit.ask(`${idPrefix}.prAddScoringOptionsDrawer`, { draft, type, method });
        };
        const look = (method: ScoringMethod) => {
          if (method.id < 0) return write(method);
          scoringAnalytics.openDefinitions();
          void edit.ask(`${idPrefix}.prReviewScoringDefinitionsDrawer`, method);
        };
        return (
          <>
            <ul className="reviews-methods">
              {methods.map((method) => (
                <li key={`${method.id} ${method.reviewScoringMethodId ?? ''}`}>
                  <label className="qel-check">
                    <input
                      type="radio"
                      name="method"
                      checked={method === chosen}
                      onChange={() => choose(method)}
                    />
                    <span className="zrt-lines">
                      {method.title}
                      <small>{scoreRange(method)}</small>
                    </span>
                  </label>
                  <QelButton
                    kind="tertiary"
                    size="small"
                    text={method.id < 0 ? 'reviews.scoring.edit' : 'reviews.scoring.look'}
                    onClick={() => look(method)}
                  />
                </li>
              ))}
            </ul>
            <QelButton icon="cross-plus" text="reviews.scoring.add" onClick={() => write()} />
          </>
        );
      }}
    </EditDrawerFrame>
  );
});
