import { standardFormatName } from '@vandrel/core/person-name';
import type { EditBase } from '@vandrel/framework/edit-form';
import { QelButton } from '@vandrel/framework/kit/button';
import { showArticle } from '@vandrel/quon/help-pane';
import { observer } from 'mobx-react-lite';
import { helpArticles } from '../shared/codes';
import type { CensusForm } from './census-form';
import { Fields } from './fields';
import { censusTestIds } from './ids';
import { codedHceOptions, codedKeyOptions, excludeRow } from './rows';
import { YearFields } from './year-fields';

interface RetirementFieldsProps {
  edit: EditBase<CensusForm>;
  /** The saved data of an existing employee. */
  savedForm?: CensusForm;
}

/** The fields that the plan needs for its yearly tests. */
export const RetirementFields = observer(function RetirementFields({
  edit,
  savedForm,
}: RetirementFieldsProps) {
  const { firstName, lastName } = edit.value!;
  return (
    <>
      <QelButton
        className="census-learn"
        kind="tertiary"
        text="census.learn"
        autoId={censusTestIds.LEARN_ABOUT_CLASSIFICATIONS}
        onClick={() => showArticle(helpArticles.classifications)}
      />
      <div className="census-fields">
        <Fields edit={edit} rows={[excludeRow]} savedForm={savedForm} />
      </div>
      <YearFields
        edit={edit}
        name={standardFormatName(firstName, lastName)}
        hceOptions={codedHceOptions}
        keyOptions={codedKeyOptions}
        autoId={censusTestIds.CLASSIFICATION}
        isRestored={savedForm !== undefined}
      />
    </>
  );
});
