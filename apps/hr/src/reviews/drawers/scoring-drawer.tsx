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

interface ScoringForm {
  /** Undefined only if there are no methods to choose from. */
  method: ScoringMethod | undefined;
}

const textPrefix = 'vandrel.app.humanresources.drawers';

const createScoringForm = () => {
  const edit = new EditDrawer<ScoringForm, DefinitionDrawerContext>({
    open: ({ draft, type }) => ({
      method: methodOf(draft.review.definitions[type]!, draft.methods),
    }),
    save({ method }, { draft, type }) {
      if (!method) return;
      const setup = questionSetupFactsOf(draft.review, type);
      scoringAnalytics.apply(setup, draft.methods.length, method.title, method.id <= 0);
      draft.change(({ definitions }) => {
        const { id: scoringMethodId, reviewScoringMethodId } = method;
        Object.assign(definitions[type]!, { scoringMethodId, reviewScoringMethodId });
      });
    },
    onLeave: ({ cause }, { draft, type }) => {
      if (cause === 'saved') return;
      const setup = questionSetupFactsOf(draft.review, type);
      const title = edit.value?.method?.title ?? '';
      scoringAnalytics.cancel(setup, draft.methods.length, title, cause === 'cancel');
    },
  });
  return edit;
};

export const ScoringDrawer = observer(function ScoringDrawer() {
  const edit = useController(createScoringForm);
  return (
    <EditDrawerFrame
      edit={edit}
      title="vandrel.app.humanresources.scoring.options.drawer.header"
      save="qel.core.label.apply"
    >
      {({ method: chosen }) => {
        const { draft, type } = edit.context!;
        const setup = questionSetupFactsOf(draft.review, type);
        const { methods } = draft;
        const choose = (method: ScoringMethod) => {
          scoringAnalytics.choose(setup, methods.length, method.title, method.id === chosen?.id);
          edit.change({ method });
        };
        const addOwn = () => {
          scoringAnalytics.openCustom();
          scoringAnalytics.openCustomOf(setup, methods.length);
          void edit.openDrawer(`${textPrefix}.prAddScoringOptionsDrawer`, { draft, type });
        };
        const editOwn = (method: ScoringMethod) =>
          void edit.openDrawer(`${textPrefix}.prAddScoringOptionsDrawer`, { draft, type, method });
        const showDefinitions = (method: ScoringMethod) => {
          scoringAnalytics.openDefinitions();
          void edit.openDrawer(`${textPrefix}.prReviewScoringDefinitionsDrawer`, method);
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
                  {method.id < 0 ? (
                    <QelButton
                      kind="tertiary"
                      size="small"
                      text="reviews.scoring.edit"
                      onClick={() => editOwn(method)}
                    />
                  ) : (
                    <QelButton
                      kind="tertiary"
                      size="small"
                      text="reviews.scoring.look"
                      onClick={() => showDefinitions(method)}
                    />
                  )}
                </li>
              ))}
            </ul>
            <QelButton icon="cross-plus" text="reviews.scoring.add" onClick={addOwn} />
          </>
        );
      }}
    </EditDrawerFrame>
  );
});
