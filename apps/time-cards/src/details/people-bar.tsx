import { lastNameFirst } from '@vandrel/core/person-name';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { PersonPicker, type PickedPerson } from '@vandrel/framework/kit/person-picker';
import { useText } from '@vandrel/framework/locale';
import type { TimeCardEmployee } from '@vandrel/time/operations';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { TimeCardDetails } from './details';
import type { CardStage } from './stage-controller';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.people';
const testIdPrefix = 'vandrel.app.time.timecarddetails.stage.employeelist';

/** Moves to the next or previous employee, or to any other. */
export const PeopleBar = observer(function PeopleBar({
  stage,
  isBeside: hasPeopleBeside,
}: {
  stage: CardStage;
  /** True if the list of employees is beside the card. */
  isBeside: boolean;
}) {
  const { details, kind } = stage;
  const text = useText<Key>();
  const { peopleToStepThrough, currentIndex, people } = details;
  return (
    <div
      className="card-people"
      data-testid={testIdPrefix}
      data-with-filters={!kind.People || undefined}
    >
      {peopleToStepThrough.length > 1 && (
        <fieldset className="card-pager" aria-label={text(`${textPrefix}.pager`)}>
          <IconButton
            icon="arrow-line-left"
            label={text(`${textPrefix}.previous`)}
            aria-disabled={currentIndex === 0}
            data-testid={`${testIdPrefix}.previous`}
            onClick={() => void details.step(-1)}
          />
          <span aria-live="polite">
            {text(
              `${textPrefix}.place`,
              currentIndex < 0 ? '–' : currentIndex + 1,
              peopleToStepThrough.length,
            )}
          </span>
          <IconButton
            icon="arrow-line-right"
            label={text(`${textPrefix}.next`)}
            aria-disabled={currentIndex === peopleToStepThrough.length - 1}
            data-testid={`${testIdPrefix}.next`}
            onClick={() => void details.step(1)}
          />
        </fieldset>
      )}
      {!hasPeopleBeside && people.state === 'failed' && (
        <QelButton
          kind="tertiary"
          text={`${textPrefix}.retry`}
          onClick={() => void people.reload()}
        />
      )}
      {!hasPeopleBeside && people.state !== 'failed' && (
        <QelButton
          kind="tertiary"
          text={`${textPrefix}.change`}
          autoId={`${testIdPrefix}.change`}
          disabled={peopleToStepThrough.length === 0}
          onClick={() => void (kind.People ? showPeople(stage) : choosePerson(details))}
        />
      )}
    </div>
  );
});

const showPeople = (stage: CardStage) =>
  openDialog(CustomPeopleDialog, stage, { width: 480, showClose: true });
function CustomPeopleDialog({ data: stage, hide }: DialogProps<CardStage>) {
  const { People } = stage.kind;
  return (
    <DialogFrame title={`${textPrefix}.title`} autoId={`${testIdPrefix}.dialog`}>
      {People && <People stage={stage} onChosen={() => hide()} />}
    </DialogFrame>
  );
}

async function choosePerson(details: TimeCardDetails): Promise<void> {
  // Escape doesn't close the dialog.
  const chosenPerson = await openDialog(PeopleDialog, details, {
    width: 480,
    closeByEscape: false,
  });
  if (chosenPerson) await details.select(chosenPerson);
}

interface EmployeeOption extends PickedPerson {
  employee: TimeCardEmployee;
}
const optionOf = (employee: TimeCardEmployee): EmployeeOption => ({
  id: `${employee.UserID}`,
  name: lastNameFirst(employee.LastName, employee.FirstName),
  detail: employee.EmpIdentifier,
  employee,
});

function PeopleDialog({ data: details, hide }: DialogProps<TimeCardDetails, TimeCardEmployee>) {
  const [chosen, setChosen] = useState<EmployeeOption>();
  const current = details.person && { id: `${details.person.UserID}` };
  return (
    <DialogFrame
      title={`${textPrefix}.title`}
      autoId={`${testIdPrefix}.dialog`}
      actions={
        <>
          <QelButton kind="tertiary" text="qel.core.label.cancel" onClick={() => hide()} />
          <QelButton
            kind="primary"
            text="qel.core.label.ok"
            disabled={!chosen}
            onClick={() => hide(chosen?.employee)}
          />
        </>
      }
    >
      <PersonPicker<EmployeeOption>
        className="card-people-list"
        label={`${textPrefix}.list`}
        load={async () => details.filteredPeople.map(optionOf)}
        value={chosen ?? current}
        empty={
          <QelEmptyStateMessage
            icon="search_people"
            title={`${textPrefix}.none`}
            description={`${textPrefix}.noneText`}
          />
        }
        onChange={setChosen}
      />
    </DialogFrame>
  );
}
