/*
 * Works out the public holidays of a country in a year, named in a given language. A country is a
 * list of codes, and a code leads to a rule and to names joined by "|". `holidaysOf` picks the
 * name and lets `dateOf` turn the rule into a date, which for movable feasts is counted from
 * `easterSunday`. Dates are calculated in UTC throughout, so the time zone of the machine cannot
 * shift a day. A new holiday needs an entry in the table and its code in the list of a country.
 */
import { languages } from '#editions/pages';

/** Rule for a yearly day: a date, a number of days after Easter Sunday, or the first given weekday from a date on. */
type Rule = `${number}-${number}` | number | readonly [weekday: number, from: `${number}-${number}`];

/**
 * Rule for each holiday, and its names in the order of `languages`. The English name is used in languages in which
 * hardly anyone knows the holiday.
 */
const holidays = {
  newYear: ['01-01', 'Neujahr|New Year’s Day|Jour de l’an|Capodanno|Año Nuevo|Nieuwjaarsdag|Nytårsdag|Nyårsdagen'],
  epiphany: [
    '01-06',
    'Heilige Drei Könige|Epiphany|Épiphanie|Epifania|Reyes|Driekoningen|Helligtrekonger|Trettondedag jul',
  ],
  brigid: [[1, '02-01'], 'St. Brigid|St Brigid’s Day|Sainte-Brigitte|Santa Brigida|Santa Brígida'],
  patrick: [
    '03-17',
    'St. Patrick’s Day|St Patrick’s Day|Saint-Patrick|San Patrizio|San Patricio|St. Patrick’s Day|Sankt Patricks dag|Sankt Patricks dag',
  ],
  maundyThursday: [
    -3,
    'Gründonnerstag|Maundy Thursday|Jeudi saint|Giovedì santo|Jueves Santo|Witte Donderdag|Skærtorsdag|Skärtorsdagen',
  ],
  goodFriday: [
    -2,
    'Karfreitag|Good Friday|Vendredi saint|Venerdì santo|Viernes Santo|Goede Vrijdag|Langfredag|Långfredagen',
  ],
  easter: [0, 'Ostersonntag|Easter Sunday|Pâques|Pasqua|Pascua|Eerste Paasdag|Påskedag|Påskdagen'],
  easterMonday: [
    1,
    'Ostermontag|Easter Monday|Lundi de Pâques|Lunedì dell’Angelo|Lunes de Pascua|Tweede Paasdag|2. påskedag|Annandag påsk',
  ],
  liberationItaly: [
    '04-25',
    'Tag der Befreiung|Liberation Day|Fête de la Libération|Festa della Liberazione|Día de la Liberación|Bevrijdingsdag|Befrielsesdagen|Befrielsedagen',
  ],
  king: ['04-27', 'Königstag|King’s Day|Fête du Roi|Festa del Re|Día del Rey|Koningsdag|Kongens dag|Kungens dag'],
  liberationNetherlands: [
    '05-05',
    'Niederländischer Befreiungstag|Liberation Day|Jour de la Libération|Festa della Liberazione olandese|Día de la Liberación|Bevrijdingsdag|Befrielsesdagen|Befrielsedagen',
  ],
  labour: [
    '05-01',
    'Tag der Arbeit|Labour Day|Fête du Travail|Festa del Lavoro|Día del Trabajo|Dag van de Arbeid|1. maj|Första maj',
  ],
  earlyMay: [[1, '05-01'], 'Maifeiertag|May bank holiday'],
  victory: [
    '05-08',
    'Tag des Sieges|Victory Day|Victoire 1945|Giorno della Vittoria|Día de la Victoria|Dag van de Overwinning|Sejrsdagen|Segerdagen',
  ],
  springBank: [[1, '05-25'], 'Spring Bank Holiday|Spring bank holiday'],
  ascension: [
    39,
    'Christi Himmelfahrt|Ascension Day|Ascension|Ascensione|Ascensión|Hemelvaartsdag|Kristi himmelfartsdag|Kristi himmelsfärdsdag',
  ],
  whitSunday: [
    49,
    'Pfingstsonntag|Whit Sunday|Pentecôte|Pentecoste|Pentecostés|Eerste Pinksterdag|Pinsedag|Pingstdagen',
  ],
  whitMonday: [
    50,
    'Pfingstmontag|Whit Monday|Lundi de Pentecôte|Lunedì di Pentecoste|Lunes de Pentecostés|Tweede Pinksterdag|2. pinsedag|Annandag pingst',
  ],
  corpusChristi: [
    60,
    'Fronleichnam|Corpus Christi|Fête-Dieu|Corpus Domini|Corpus Christi|Sacramentsdag|Kristi legemsfest|Kristi lekamens fest',
  ],
  juneIreland: [[1, '06-01'], 'June Bank Holiday|June bank holiday'],
  republic: [
    '06-02',
    'Tag der Republik|Republic Day|Fête de la République|Festa della Repubblica|Día de la República|Dag van de Republiek|Republikkens dag|Republikens dag',
  ],
  sweden: [
    '06-06',
    'Schwedischer Nationalfeiertag|National Day of Sweden|Fête nationale suédoise|Festa nazionale svedese|Fiesta nacional de Suecia|Zweedse nationale feestdag|Sveriges nationaldag|Sveriges nationaldag',
  ],
  midsummer: [
    [6, '06-20'],
    'Mittsommer|Midsummer|Fête du solstice d’été|Festa di mezza estate|Fiesta del solsticio|Midzomer|Midsommer|Midsommardagen',
  ],
  bastille: [
    '07-14',
    'Französischer Nationalfeiertag|Bastille Day|Fête nationale|Festa nazionale francese|Fiesta nacional de Francia|Franse nationale feestdag|Frankrigs nationaldag|Frankrikes nationaldag',
  ],
  belgium: [
    '07-21',
    'Belgischer Nationalfeiertag|Belgian National Day|Fête nationale|Festa nazionale belga|Fiesta nacional de Bélgica|Nationale feestdag|Belgiens nationaldag|Belgiens nationaldag',
  ],
  switzerland: [
    '08-01',
    'Bundesfeier|Swiss National Day|Fête nationale|Festa nazionale|Fiesta nacional de Suiza|Zwitserse nationale feestdag|Schweiz’ nationaldag|Schweiz nationaldag',
  ],
  augustIreland: [[1, '08-01'], 'August Bank Holiday|August bank holiday'],
  assumption: [
    '08-15',
    'Mariä Himmelfahrt|Assumption Day|Assomption|Ferragosto|Asunción|Maria-Hemelvaart|Marias himmelfart|Marie himmelsfärd',
  ],
  summerBank: [[1, '08-25'], 'Summer Bank Holiday|Summer bank holiday'],
  unity: [
    '10-03',
    'Tag der Deutschen Einheit|German Unity Day|Jour de l’Unité allemande|Giorno dell’Unità tedesca|Día de la Unidad Alemana|Dag van de Duitse Eenheid|Tysklands genforeningsdag|Tyska enhetsdagen',
  ],
  spain: [
    '10-12',
    'Spanischer Nationalfeiertag|National Day of Spain|Fête nationale espagnole|Festa nazionale spagnola|Fiesta Nacional|Spaanse nationale feestdag|Spaniens nationaldag|Spaniens nationaldag',
  ],
  austria: [
    '10-26',
    'Nationalfeiertag|Austrian National Day|Fête nationale autrichienne|Festa nazionale austriaca|Fiesta nacional de Austria|Oostenrijkse nationale feestdag|Østrigs nationaldag|Österrikes nationaldag',
  ],
  octoberIreland: [[1, '10-25'], 'October Bank Holiday|October bank holiday'],
  allSaints: [
    '11-01',
    'Allerheiligen|All Saints’ Day|Toussaint|Ognissanti|Todos los Santos|Allerheiligen|Allehelgensdag|Allhelgonadagen',
  ],
  allSaintsSweden: [
    [6, '10-31'],
    'Allerheiligen|All Saints’ Day|Toussaint|Ognissanti|Todos los Santos|Allerheiligen|Alle helgens dag|Alla helgons dag',
  ],
  armistice: [
    '11-11',
    'Waffenstillstand 1918|Armistice Day|Armistice 1918|Armistizio del 1918|Armisticio de 1918|Wapenstilstand|Våbenstilstandsdag|Vapenstilleståndsdagen',
  ],
  constitution: [
    '12-06',
    'Tag der Verfassung|Constitution Day|Jour de la Constitution|Festa della Costituzione|Día de la Constitución|Dag van de Grondwet|Spaniens grundlovsdag|Spaniens författningsdag',
  ],
  immaculate: [
    '12-08',
    'Mariä Empfängnis|Immaculate Conception|Immaculée Conception|Immacolata|Inmaculada Concepción|Onbevlekte Ontvangenis|Marias undfangelse|Marie avlelse',
  ],
  christmas: ['12-25', '1. Weihnachtstag|Christmas Day|Noël|Natale|Navidad|Eerste Kerstdag|Juledag|Juldagen'],
  boxing: [
    '12-26',
    '2. Weihnachtstag|Boxing Day|Saint-Étienne|Santo Stefano|San Esteban|Tweede Kerstdag|2. juledag|Annandag jul',
  ],
  stephen: [
    '12-26',
    'Stephanstag|St Stephen’s Day|Saint-Étienne|Santo Stefano|San Esteban|Tweede Kerstdag|2. juledag|Annandag jul',
  ],
} satisfies Record<string, readonly [Rule, string]>;

/**
 * The codes in `ownNames` are checked against this type, but those in `countries` are words in a
 * text and are merely cast to it. A code there must match a key of `holidays` exactly, or
 * `holidaysOf` throws when it unpacks the entry.
 */
type Holiday = keyof typeof holidays;

/** Names that a country uses instead of the usual ones in its language. */
const ownNames: Readonly<Record<string, Partial<Record<Holiday, string>>>> = {
  'de-AT': { christmas: 'Christtag', boxing: 'Stefanitag' },
  'de-CH': { ascension: 'Auffahrt', christmas: 'Weihnachtstag', boxing: 'Stephanstag' },
  'nl-BE': {
    easterMonday: 'Paasmaandag',
    ascension: 'Hemelvaart',
    whitMonday: 'Pinkstermaandag',
    assumption: 'O.L.V.-Hemelvaart',
    christmas: 'Kerstmis',
  },
};

/** Holidays in the countries of the editions. */
const countries: Readonly<Record<string, string>> = {
  DE: 'newYear goodFriday easterMonday labour ascension whitMonday unity christmas boxing',
  AT: 'newYear epiphany easterMonday labour ascension whitMonday corpusChristi assumption austria allSaints immaculate christmas boxing',
  CH: 'newYear goodFriday easterMonday ascension whitMonday switzerland christmas boxing',
  GB: 'newYear goodFriday easterMonday earlyMay springBank summerBank christmas boxing',
  FR: 'newYear easterMonday labour victory ascension whitMonday bastille assumption allSaints armistice christmas',
  NL: 'newYear easter easterMonday king liberationNetherlands ascension whitSunday whitMonday christmas boxing',
  BE: 'newYear easterMonday labour ascension whitMonday belgium assumption allSaints armistice christmas',
  DK: 'newYear maundyThursday goodFriday easterMonday ascension whitMonday christmas boxing',
  ES: 'newYear epiphany goodFriday labour assumption spain allSaints constitution immaculate christmas',
  IE: 'newYear brigid patrick easterMonday earlyMay juneIreland augustIreland octoberIreland christmas stephen',
  IT: 'newYear epiphany easterMonday liberationItaly labour republic assumption allSaints immaculate christmas boxing',
  SE: 'newYear epiphany goodFriday easterMonday labour ascension sweden midsummer allSaintsSweden christmas boxing',
};

/**
 * The countries for which `holidaysOf` returns entries. A country added to the table above appears
 * here by itself.
 */
export const holidayCountries = Object.keys(countries);

/** A country's holidays in a year, with dates such as "2027-12-25". Empty for an unknown country. */
export function holidaysOf(country: string, year: number, language: string): { date: string; name: string }[] {
  // `Object.hasOwn` keeps out inherited properties: for "constructor", a plain lookup would find a
  // function, which has no `split`.
  const codes = Object.hasOwn(countries, country) ? (countries[country]!.split(' ') as Holiday[]) : [];
  // The result keeps the order of the country's list, which is not always that of the dates: in
  // 2038, Easter Monday is 26 April but comes before 25 April in the Italian list. Two entries can
  // also share a date, such as 1 May 2008 in Germany, which was both Labour Day and Ascension Day.
  return codes.map((code) => {
    const [rule, names] = holidays[code] as readonly [Rule, string];
    const byLanguage = names.split('|');
    // Depends on both language and country: 26 December in AT is "Stefanitag" in German, but has
    // its usual name "Saint-Étienne" in French.
    const own = ownNames[`${language}-${country}`]?.[code];
    // Lists may end early, so a missing name is normal: `summerBank` has two names, and a language
    // further back gets `undefined` and then the English one at index 1. An unknown language gives
    // index -1 and ends up there too. `||` instead of `??` also replaces an empty name between two
    // bars.
    const name = own ?? (byLanguage[languages.findIndex((each) => each === language)] || byLanguage[1]!);
    return { date: dateOf(rule, year), name };
  });
}

/**
 * The type of the rule decides the calculation: text is a fixed date, a number counts from Easter,
 * and a pair looks for a weekday. Years need four digits, because the year is put into the date
 * text without padding.
 */
function dateOf(rule: Rule, year: number): string {
  if (typeof rule === 'string') return `${year}-${rule}`;
  // Both ways give a new `Date` at midnight UTC, as a text with only a date is read as UTC. It can
  // therefore be changed below without affecting anything else.
  const date = typeof rule === 'number' ? easterSunday(year) : new Date(`${year}-${rule[1]}`);
  // Days from the date to the first such weekday.
  const days = typeof rule === 'number' ? rule : (rule[0] - date.getUTCDay() + 7) % 7;
  // Days outside the month roll over into the next or previous one: Easter on 1 April 2018 minus 2
  // gives day -1, which is 30 March.
  date.setUTCDate(date.getUTCDate() + days);
  return date.toISOString().slice(0, 10);
}

/** Easter Sunday in the Gregorian calendar: the Sunday after the first full moon of spring. */
export function easterSunday(year: number): Date {
  // The steps below are traced for 2026, where this is 20. It is the year without its last two
  // digits, so 2000 already counts as 20.
  const century = Math.floor(year / 100);
  // Days from 21 March to the full moon, 0 to 29. The moon's dates nearly repeat every 19 years,
  // hence the remainder; the terms with `century` correct for left-out leap days and the slow
  // drift of that cycle. For 2026: (19 × 12 + 20 - 5 - 6 + 15) % 30 = 12, so 2 April.
  const moon = (19 * (year % 19) + century - Math.floor(century / 4) - Math.floor((8 * century + 13) / 25) + 15) % 30;
  // Changes only the values 28 and 29, so that Easter is never later than 25 April. 29 becomes 28,
  // as in 2038; 28 becomes 27 if the year's remainder by 19 is above 10, and otherwise stays. The
  // 12 of 2026 is kept.
  const full = moon - Math.floor(moon / 28) * (1 - Math.floor(29 / (moon + 1)) * Math.floor((21 - (year % 19)) / 11));
  // Weekday of that full moon, with 0 for Sunday. For 2026 it is 2531 % 7 = 4, a Thursday, and 28
  // + 12 - 4 = 36 March is 5 April. With a full moon on a Sunday nothing is subtracted, so Easter
  // is a week later.
  const weekday = (year + Math.floor(year / 4) + full + 2 - century + Math.floor(century / 4)) % 7;
  // Counted from 28 March; the offset may be negative.
  return new Date(Date.UTC(year, 2, 28 + full - weekday));
}
