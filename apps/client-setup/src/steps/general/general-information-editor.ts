import type { WorkingCompany } from '@vandrel/company/identity';
import {
  type BusinessEntity,
  type ClientIndustry,
  type CodedChoice,
  companyProfile,
  type Demographics,
  type IndustryType,
  loadDemographics,
} from '@vandrel/company/profile';
import { DataError, objection } from '@vandrel/framework/errors';
import { measured } from '@vandrel/framework/measured';
import type { Task } from '../../frame/task';
import { DocumentCleanUp } from '../storing/document-clean-up';
import { type SetupPartToSave, setupMultiPartSave } from '../storing/setup-multi-part-save';

export interface GeneralInformationForm {
  /** The industry's code. See `industryOf`. */
  industry: string;
  businessEntityType: string;
  displayName: string;
}

interface StoredInformation {
  industry: ClientIndustry | undefined;
  entity: BusinessEntity | undefined;
  demographics: Demographics;
}

/**
 * Loads and saves the company's industry, legal form and display name. These are three records of
 * the service.
 */
export class GeneralInformationEditor {
  private storedInformation!: StoredInformation;
  private readonly industries = new Map<string, IndustryType>();
  private readonly cleanUp: DocumentCleanUp;
  private readonly parts = setupMultiPartSave(() => this.read());

  constructor(
    private readonly company: Pick<WorkingCompany, 'caid' | 'cltAcctNbr' | 'ceid'>,
    /**
     * Once the task is completed, documents may exist that contain this data. A colleague may
     * complete it while this form is open.
     */
    private readonly task: Pick<Task, 'isCompleted'>,
  ) {
    this.cleanUp = new DocumentCleanUp(company.caid);
  }

  async businessTypes(): Promise<CodedChoice[]> {
    const types = await companyProfile.businessTypes(this.client);
    if (types.length === 0) throw new DataError('There are no company types to choose from.');
    return types;
  }

  read = async (): Promise<GeneralInformationForm> => {
    const [[industry], [entity], demographics] = await Promise.all([
      companyProfile.industry(this.client),
      companyProfile.businessEntity(this.client),
      loadDemographics(this.company),
    ]);
    this.storedInformation = { industry, entity, demographics };
    return {
      industry: industry?.industryType ? this.rememberIndustry(industry.industryType) : '',
      businessEntityType: entity?.businessEntityType ?? '',
      displayName: demographics.displayName ?? '',
    };
  };

  industryOf = ({ industry }: Pick<GeneralInformationForm, 'industry'>): IndustryType | undefined =>
    this.industries.get(industry);
  /** Returns the code of the industry, which is the value of the form. */
  rememberIndustry(industry: IndustryType): string {
    this.industries.set(industry.classificationCode, industry);
    return industry.classificationCode;
  }

  save = async (value: GeneralInformationForm): Promise<void> => {
    const chosenIndustry = this.industryOf(value);
    if (!chosenIndustry) throw objection('setup.general.industryMissing');
    const industryPart = this.industryPart(chosenIndustry);
    const companyTypePart = this.companyTypePart(value);
    const displayNamePart = this.displayNamePart(value);
    const changesDocuments = !industryPart.isStored() || !companyTypePart.isStored();
    if (this.task.isCompleted && changesDocuments) await this.cleanUp.requireConsent();
    await measured(
      'CSO_Company_Setup: General Info SAVE',
      { category: 'CsoCompanyApp', tags: ['general_info'] },
      () => this.parts.store([industryPart, companyTypePart, displayNamePart, this.cleanUp.part]),
    );
  };

  private industryPart({ classificationCode, industryClassType }: IndustryType): SetupPartToSave {
    const chosenIndustry = { classificationCode, ...(industryClassType && { industryClassType }) };
    return {
      text: 'setup.part.industry',
      isStored: () => {
        const { industryType } = this.storedInformation.industry ?? {};
        const isSameClass =
          !industryType?.industryClassType || industryType.industryClassType === industryClassType;
        return industryType?.classificationCode === classificationCode && isSameClass;
      },
      store: () => {
        const { clientIndustryTypeId } = this.storedInformation.industry ?? {};
        return this.cleanUp.runChange(
          clientIndustryTypeId
            ? companyProfile.changeIndustry(
                { ...this.client, clientIndustryTypeId },
                chosenIndustry,
              )
            : companyProfile.addIndustry(this.client, chosenIndustry),
        );
      },
    };
  }

  private companyTypePart({ businessEntityType }: GeneralInformationForm): SetupPartToSave {
    return {
      text: 'setup.part.companyType',
      isStored: () => this.storedInformation.entity?.businessEntityType === businessEntityType,
      store: async () => {
        const { businessEntityId } = this.storedInformation.entity ?? {};
        if (!businessEntityId) throw new DataError('The company has no record for its type.');
        await this.cleanUp.runChange(
          companyProfile.changeBusinessEntity(
            { ...this.client, clientBusinessEntityId: businessEntityId },
            { businessEntityType },
          ),
        );
      },
    };
  }

  private displayNamePart({ displayName }: GeneralInformationForm): SetupPartToSave {
    const name = displayName.trim();
    return {
      text: 'setup.part.displayName',
      isStored: () => !name || name === (this.storedInformation.demographics.displayName ?? ''),
      store: () => {
        const { accountNumber, ceid, displayName: former } = this.storedInformation.demographics;
        const path = `/clientAccounts/${accountNumber}/names/DISPLAY/0/name`;
        return companyProfile.changeDemographics(this.client, [
          { ceid, jsonPatch: [{ op: former ? 'replace' : 'add', path, value: name }] },
        ]);
      },
    };
  }

  private get client() {
    return { caid: this.company.caid };
  }
}
