import { productCodes } from '@vandrel/company/codes';
import {
  type ClientInformation,
  type ClientInformationChange,
  companyProfile,
} from '@vandrel/company/profile';
import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { QelField } from '@vandrel/framework/kit/field';
import { isSame } from '@vandrel/framework/known-record';
import { mapValues, pickBy, uniq } from 'es-toolkit';
import type { Key } from '../texts/en';
import { EditPage } from './edit-page';

type Form = Required<ClientInformationChange>;

/** In the order of the fields in the form. */
const emptyForm: Form = {
  clientType: '',
  revenueLocationNumber: '',
  branchLocation: '',
  payCluster: '',
  serviceModelType: '',
  classificationType: '',
  customerSupportLevel: '',
};
const fields = Object.keys(emptyForm) as (keyof Form)[];
const formOf = (information: ClientInformation): Form =>
  mapValues(emptyForm, (_, name) => `${information[name] ?? ''}`);

/** Loads and saves the firm's own record of a client. Only changed fields are sent. */
class ClientInformationEditor {
  private storedForm = emptyForm;

  constructor(private readonly company: ClientSelectionItem) {}

  read = async (): Promise<Form> => {
    this.storedForm = formOf(await companyProfile.clientInformation(this.client));
    return this.storedForm;
  };
  save = async (form: Form): Promise<void> => {
    const trimmed = mapValues(form, (value) => value.trim());
    const changes = pickBy(trimmed, (value, name) => !isSame(value, this.storedForm[name]));
    if (Object.keys(changes).length > 0)
      await companyProfile.changeClientInformation(this.client, changes);
  };

  private get client() {
    return { caid: this.company.caid };
  }
}

async function open(company: ClientSelectionItem) {
  const editor = new ClientInformationEditor(company);
  return { editor, start: await editor.read(), about: company.displayName };
}

export const ClientInfoEdit = () => (
  <EditPage title="company.client.editTitle" load={open}>
    {(opened, leave) => <ClientFields {...opened} leave={leave} />}
  </EditPage>
);

function ClientFields({
  editor,
  start,
  about,
  leave,
}: Awaited<ReturnType<typeof open>> & { leave(): void }) {
  const edit = useController(
    () =>
      new EditForm<Form>({
        start,
        loadCurrent: editor.read,
        async save(form) {
          await editor.save(form);
          leave();
        },
        toast: 'company.client.saved',
        about,
      }),
  );
  const models = uniq([...Object.keys(productCodes), start.serviceModelType]).filter(Boolean);
  return (
    <EditFields
      edit={edit}
      save="qel.core.label.save"
      actions={<QelButton kind="tertiary" text="qel.core.label.cancel" onClick={leave} />}
      className="company-profile"
    >
      {() => (
        <QelCard>
          <div className="company-profile-fields">
            {fields.map((name) => (
              <QelField
                key={name}
                {...edit.field(name)}
                label={`company.client.${name}` satisfies Key}
                {...(name === 'serviceModelType' && {
                  empty: '',
                  options: models.map((model) => [model, model] as const),
                })}
              />
            ))}
          </div>
        </QelCard>
      )}
    </EditFields>
  );
}
