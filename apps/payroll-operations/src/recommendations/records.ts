/** One place on the dashboard, with the recommendations that belong there. */
export interface Outlet {
  outlet: OutletName | (string & {});
  contents: RecommendedActivity[];
}
/** An outlet as the service sends it, where some fields may be missing. */
export type OutletAnswer = Omit<Outlet, 'contents'> & {
  contents?: (Omit<RecommendedActivity, 'metadata'> & Partial<RecommendedActivity>)[];
};
export type OutletName = 'DynamicPersonalizations' | 'QuickActions';

export interface RecommendedActivity {
  /** The kind of recommendation, such as "MISSING_SSN". */
  activity: string;
  /** The lowest number is shown first. */
  order?: number;
  metadata: {
    presentationcontext?: Presentation;
    deeplinkcontexts?: CallToAction[];
    /**
     * Values for the placeholders in the description. The first is the number of employees or
     * items.
     */
    localizedMessageParams?: (string | number)[];
  };
}

/** The look of a recommendation, and the keys of its texts. */
export interface Presentation {
  type?: string;
  content?: { primary?: { caption?: string; description?: string } };
  action?: { primary?: { caption?: string; icon?: { name?: string } } };
  /** A tag on the button of a quick action. */
  tag?: string;
  /** True if the firm's staff may also do this for a company. */
  allowedForInternalAlso?: boolean;
}

export interface CallToAction {
  type?: 'Primary' | 'Secondary';
  ctaType?: 'External' | 'Internal';
  ctaUrl?: string;
  context?: Launch[];
}

/** A screen of the portal to open. The secondary one opens after the primary one. */
export interface Launch {
  type?: 'Primary' | 'Secondary';
  name?: string;
  id?: string;
  /** A JSON text. */
  context?: string;
}
