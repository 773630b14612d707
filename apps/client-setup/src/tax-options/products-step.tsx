import { useController } from '@vandrel/framework/controller';
import { type EditedField, EditForm } from '@vandrel/framework/edit-form';
import { QelRadios } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { qelCurrency } from '@vandrel/framework/money';
import { TaskForm, useTask } from '../frame/task';
import { StepCard } from '../steps/step-card';
import {
  type OptionalProductsModel,
  optionalProductCodes,
  optionalProductsIn,
} from './optional-products';
import { taxOptionService } from './options-service';
import type { Key } from './texts/en';

type Answer = 'yes' | 'no';
interface ProductChoice {
  taxCredits?: Answer;
  paycard?: Answer;
}
const yesOrNo = [
  ['yes', 'setup.options.yes' satisfies Key],
  ['no', 'setup.options.no' satisfies Key],
] as const;

const YesOrNo = ({ label, ...field }: EditedField<string, Answer | undefined> & { label: Key }) => (
  <QelRadios<Answer>
    {...field}
    label={label}
    required
    error="setup.options.missing"
    options={yesOrNo}
  />
);

const loadOffer = async (caid: string) =>
  optionalProductsIn(await taxOptionService.products({ caid }));

export function ProductsStep() {
  const { company } = useTask();
  const { load } = useController(() => loadOnce(() => loadOffer(company.caid)));
  return (
    <QelLoad load={load} skeleton={<QelSkeleton rows={3} />}>
      {(offer) => <ProductsForm offer={offer} />}
    </QelLoad>
  );
}

function ProductsForm({ offer }: { offer: OptionalProductsModel }) {
  const text = useText<Key>();
  const { company, isCompleted } = useTask();
  const { hasTcsProduct, hasPaycardProduct, paycardOption, monthlyFee } = offer;
  // Before the task is completed, false only means that the client hasn't answered yet.
  const unwanted = isCompleted ? 'no' : undefined;
  const answerOf = (isWanted: boolean): Answer | undefined => (isWanted ? 'yes' : unwanted);
  const choiceIn = ({ tcsOptedIn, paycardOptedIn }: OptionalProductsModel): ProductChoice => ({
    taxCredits: answerOf(tcsOptedIn),
    paycard: answerOf(paycardOptedIn),
  });
  const edit = useController(
    () =>
      new EditForm<ProductChoice>({
        start: choiceIn(offer),
        loadCurrent: async () => choiceIn(await loadOffer(company.caid)),
        isStored: isCompleted,
        about: company.name,
        save: async ({ taxCredits, paycard }) => {
          const productInfo: { productCode: string; optedIn: boolean }[] = [];
          if (hasTcsProduct)
            productInfo.push({
              productCode: optionalProductCodes.taxCredits,
              optedIn: taxCredits === 'yes',
            });
          if (paycardOption)
            productInfo.push({ productCode: paycardOption, optedIn: paycard === 'yes' });
          await taxOptionService.chooseProducts({ caid: company.caid }, { productInfo });
        },
      }),
  );
  const feeText =
    monthlyFee === undefined
      ? ''
      : text('setup.options.paycard.fee', `$${qelCurrency(monthlyFee)}`);
  return (
    <TaskForm edit={edit}>
      {() => (
        <>
          {hasTcsProduct && (
            <StepCard header="setup.options.taxCredits" description="setup.options.taxCredits.text">
              <YesOrNo {...edit.field('taxCredits')} label="setup.options.taxCredits.ask" />
            </StepCard>
          )}
          {hasPaycardProduct && (
            <StepCard
              header="setup.options.paycard"
              description={`${text('setup.options.paycard.text')} ${feeText}`.trim()}
            >
              <YesOrNo {...edit.field('paycard')} label="setup.options.paycard.ask" />
            </StepCard>
          )}
        </>
      )}
    </TaskForm>
  );
}
