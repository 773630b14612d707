import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { QelList } from '@vandrel/framework/kit/list';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { DigitsInput } from '../../shared/digits-input';
import { can } from '../../shared/remote';
import { TypedCard } from '../../shared/typed-columns';
import {
  entryCodes,
  type Filing,
  type Form8955,
  type Form8955Person,
  filingRels,
} from '../records';
import { columnsOf, peopleList, personForm } from './form8955';
import type { Key } from './texts/en';

interface PeopleProps {
  filing: Filing;
  record: Form8955;
}

/** The list of employees who left with a right to a later pension. */
export const Form8955People = observer(function Form8955People({ filing, record }: PeopleProps) {
  const text = useText<Key>();
  const people = useController(() => peopleList(filing, record));
  const canSave = can(filing, filingRels.saveForm8955);
  const edit = async (person?: Form8955Person) => {
    const data: PersonData = { filing, person };
    await openDialog(PersonDialog, data, { showClose: true });
    // Loads the list even if the user has canceled. After an error, the change may still have been
    // saved.
    await people.reload();
  };
  return (
    <section className="ssa-people">
      <header>
        <h2>{text('form8955.people')}</h2>
        {canSave && (
          <QelButton icon="cross-plus" text="form8955.addPerson" onClick={() => void edit()} />
        )}
      </header>
      <QelList
        list={people}
        label="form8955.people"
        narrowRow={(row) => (
          <TypedCard row={row} columns={columnsOf(filing)}>
            <button type="button" className="qel-list-open">
              <span className="qel-list-name">{row.name ?? '—'}</span>
            </button>
          </TypedCard>
        )}
        onOpen={canSave ? (person) => void edit(person) : undefined}
        empty={
          <QelEmptyStateMessage
            icon="search_people"
            title="form8955.nobody"
            description="form8955.nobodyText"
          />
        }
      />
    </section>
  );
});

interface PersonData {
  filing: Filing;
  person: Form8955Person | undefined;
}

const PersonDialog = observer(function PersonDialog({
  data: { filing, person },
  hide,
  leave,
}: DialogProps<PersonData>) {
  const edit = useController(() => personForm(filing, person, hide));
  return (
    <EditDialog edit={edit} title={person?.name ?? 'form8955.addPerson'} onCancel={leave}>
      {({ ssn }) => (
        <>
          <QelField
            {...edit.field('name')}
            label="form8955.person.name"
            required
            error="form8955.wrong.missing"
          />
          <QelField
            name="ssn"
            label="form8955.person.ssn"
            // For an existing person, the number can stay empty.
            required={!person}
            error="form8955.wrong.ssn"
          >
            {(control) => (
              <DigitsInput
                {...control}
                isSecret
                shape="###-##-####"
                placeholder={person?.ssn}
                value={ssn}
                onChange={edit.field('ssn').onChange}
              />
            )}
          </QelField>
          <QelField
            {...edit.field('entryCode')}
            label="form8955.person.entryCode"
            required
            error="form8955.wrong.entryCode"
            empty=""
            options={entryCodes.map((code) => [code, `form8955.entry.${code}` satisfies Key])}
          />
          <QelFigureField
            {...edit.field('vestedAmount')}
            label="form8955.person.vestedAmount"
            error="form8955.wrong.amount"
          />
        </>
      )}
    </EditDialog>
  );
});
