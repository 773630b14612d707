import { contentOf } from '@vandrel/framework/answers';
import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { QelRadios } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { qelCurrency } from '@vandrel/framework/money';
import { TaskForm, useTask } from '../frame/task';
import { StepCard } from '../steps/step-card';
import { type OptionalProductsModel, optionalCodes, optionalProductsIn } from './optional-products';
import { taxOptions } from './options-service';
import type { Key } from './texts/en';

type Answer = 'yes' | 'no';
interface Choice {
  taxCredits?: Answer;
  paycard?: Answer;
}
const yesOrNo = [
  ['yes', 'setup.options.yes' satisfies Key],
  ['no', 'setup.options.no' satisfies Key],
] as const;

/** What the client wants beside payroll. */
export function ProductsStep() {
  const { company } = useTask();
  const { load } = useController(() =>
    loadOnce(async () => optionalProductsIn(contentOf(await taxOptions.products({ caid: company.caid })))),
  );
  return (
    <QelLoad load={load} skeleton={<QelSkeleton rows={3} />}>
      {(offer) => <ProductsForm offer={offer} />}
    </QelLoad>
  );
}

function ProductsForm({ offer }: { offer: OptionalProductsModel }) {
  const text = useText<Key>();
  const { company, isCompleted } = useTask();
  const { hasTcsProduct, tcsOptedIn, hasPaycardProduct, paycardOption, paycardOptedIn, monthlyFee } = offer;
  // Whoever has never been asked hasn't said no.
  const answerOf = (isWanted: boolean): Answer | undefined => (isWanted ? 'yes' : isCompleted ? 'no' : undefined);
  const edit = useController(
    () =>
      new EditForm<Choice>({
        start: { taxCredits: answerOf(tcsOptedIn), paycard: answerOf(paycardOptedIn) },
        isStored: isCompleted,
        about: company.name,
        save: async ({ taxCredits, paycard }) => {
          const productInfo = [
            ...(hasTcsProduct ? [{ productCode: optionalCodes.taxCredits, optedIn: taxCredits === 'yes' }] : []),
            ...(paycardOption ? [{ productCode: paycardOption, optedIn: paycard === 'yes' }] : []),
          ];
          contentOf(await taxOptions.chooseProducts({ caid: company.caid }, { productInfo }));
        },
      }),
  );
  return (
    <TaskForm edit={edit}>
      {({ taxCredits, paycard }) => (
        <>
          {hasTcsProduct && (
            <StepCard header={text('setup.options.taxCredits')} description={text('setup.options.taxCredits.text')}>
              <QelRadios
                name="taxCredits"
                label={'setup.options.taxCredits.ask' satisfies Key}
                required
                error={'setup.options.missing' satisfies Key}
                value={taxCredits}
                options={yesOrNo}
                onChange={(answer) => edit.change({ taxCredits: answer })}
              />
            </StepCard>
          )}
          {hasPaycardProduct && (
            <StepCard
              header={text('setup.options.paycard')}
              description={
                monthlyFee === undefined
                  ? text('setup.options.paycard.text')
                  : `${text('setup.options.paycard.text')} ${text('setup.options.paycard.fee', `$${qelCurrency(monthlyFee)}`)}`
              }
            >
              <QelRadios
                name="paycard"
                label={'setup.options.paycard.ask' satisfies Key}
                required
                error={'setup.options.missing' satisfies Key}
                value={paycard}
                options={yesOrNo}
                onChange={(answer) => edit.change({ paycard: answer })}
              />
            </StepCard>
          )}
        </>
      )}
    </TaskForm>
  );
}
