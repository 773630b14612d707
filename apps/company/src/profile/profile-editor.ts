import { workingCompanyOf } from '@vandrel/company/identity';
import { MultiPartSave, type PartToSave } from '@vandrel/company/multi-part-save';
import { companyProfile, type Demographics, loadDemographics } from '@vandrel/company/profile';
import { ensureDeleted } from '@vandrel/framework/answers';
import { DataError } from '@vandrel/framework/errors';
import { sendEvent } from '@vandrel/framework/eventing';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { type AvatarChange, QEL_AVATAR_CHANGE } from '@vandrel/framework/kit/avatar';
import type { Key } from '../texts/en';
import { changesTo, formOf, type ProfileForm } from './profile-form';

/** Loads and saves a company's profile. Only changed fields are sent. */
export class ProfileEditor {
  storedProfile!: Demographics;
  private readonly parts = new MultiPartSave(
    () => this.read(),
    'company.profile.missing' satisfies Key,
  );

  constructor(private readonly company: ClientSelectionItem) {}

  read = async (): Promise<ProfileForm> => {
    this.storedProfile = await loadDemographics(workingCompanyOf(this.company));
    return formOf(this.storedProfile);
  };

  save = async (form: ProfileForm): Promise<void> => {
    const former = this.storedProfile.logoId;
    await this.parts.store([this.details(form), this.logo(form, former)]);
    if (this.storedProfile.logoId !== former) this.announceLogo();
  };

  private details(form: ProfileForm): PartToSave<Key> {
    const changes = () => changesTo(this.storedProfile, form);
    return {
      text: 'company.profile.part.details',
      isStored: () => changes().length === 0,
      store: () => {
        const change = { ceid: this.storedProfile.ceid, jsonPatch: changes() };
        return companyProfile.changeDemographics({ caid: this.company.caid }, [change]);
      },
    };
  }

  /**
   * Returns the part of the save that changes the logo. Each picture has its own id, so a new id
   * shows that it was stored.
   */
  private logo({ logo }: ProfileForm, former: string | undefined): PartToSave<Key> {
    const { caid } = this.company;
    return {
      text: 'company.profile.part.logo',
      isStored: () => {
        const { logoId } = this.storedProfile;
        if (typeof logo === 'string') return logo !== '' || !logoId;
        return logoId !== undefined && logoId !== former;
      },
      store: async () => {
        if (typeof logo === 'string') {
          const isStillThere = async () => {
            const { logoId } = await loadDemographics(workingCompanyOf(this.company));
            return logoId === former;
          };
          const removal = companyProfile.removeCompanyLogo({ caid, logoId: former! });
          await ensureDeleted(removal, isStillThere);
          this.storedProfile = { ...this.storedProfile, logoId: undefined };
          return;
        }
        const picture = new FormData();
        picture.set('file', logo);
        const added = await (former
          ? companyProfile.replaceCompanyLogo({ caid, replaceLogoId: former }, picture)
          : companyProfile.uploadCompanyLogo({ caid }, picture));
        // After this error, the save checks whether the picture was stored.
        if (!added?.id) throw new DataError('The service has not said which picture it is.');
        this.storedProfile = { ...this.storedProfile, logoId: added.id };
      },
    };
  }

  /** Updates the logo in the header and everywhere else on the page. */
  private announceLogo() {
    const { logoId: id } = this.storedProfile;
    const change: AvatarChange = { key: this.company.caid, action: id ? 'update' : 'delete', id };
    sendEvent('vandrel.app.company', QEL_AVATAR_CHANGE, change);
  }
}
