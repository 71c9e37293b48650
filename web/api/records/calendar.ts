/** The customer's own entries of one day. */
export interface CalendarDay {
  /** "YYYY". */
  year: string;
  /** "MM". */
  month: string;
  /** "DD". */
  date: string;
  eventsData: {
    text: string;
    /** Hex colour with "#". */
    color: string;
    type?: string;
    enabled?: boolean;
  }[];
}

/** Texts by language code in upper case. */
export interface CalendarTexts {
  [languageCodeInUpperCase: string]: {
    code: string;
    title: string;
  }[];
}
