/**
 * Texts that must be there when the shop isn't, and those that its table lacks. The shop's own win.
 * In order: de, en, fr, it, es, nl, da, sv.
 */
const texts: Record<string, readonly string[]> = {
  dialog_close: ['Schließen', 'Close', 'Fermer', 'Chiudi', 'Cerrar', 'Sluiten', 'Luk', 'Stäng'],
  previous: ['Zurück', 'Previous', 'Précédent', 'Precedente', 'Anterior', 'Vorige', 'Forrige', 'Föregående'],
  next: ['Weiter', 'Next', 'Suivant', 'Successivo', 'Siguiente', 'Volgende', 'Næste', 'Nästa'],
  network_status_title: [
    'Netzwerkfehler',
    'Network Error',
    'Erreur réseau',
    'Errore di rete',
    'Error de red',
    'Netwerkfout',
    'Netværksfejl',
    'Nätverksfel',
  ],
  network_status_message: [
    'Ihre Internetverbindung ist unterbrochen. Bitte prüfen Sie die Verbindung und versuchen Sie es noch einmal.',
    'Your Internet connection is Lost. please check your internet connection & try again.',
    'La connexion Internet est interrompue. Vérifiez-la et réessayez.',
    'La connessione a Internet si è interrotta. Controllala e riprova.',
    'Se ha perdido la conexión a Internet. Compruébala e inténtalo de nuevo.',
    'Je internetverbinding is weggevallen. Controleer de verbinding en probeer het opnieuw.',
    'Din internetforbindelse er afbrudt. Tjek forbindelsen, og prøv igen.',
    'Internetanslutningen bröts. Kontrollera anslutningen och försök igen.',
  ],
  page_reload_ok_btn: [
    'Neu laden',
    'Reload',
    'Recharger',
    'Ricarica',
    'Recargar',
    'Opnieuw laden',
    'Genindlæs',
    'Ladda om',
  ],
  page_missing: [
    'Diese Seite gibt es nicht.',
    'This page does not exist.',
    'Cette page n’existe pas.',
    'Questa pagina non esiste.',
    'Esta página no existe.',
    'Deze pagina bestaat niet.',
    'Denne side findes ikke.',
    'Den här sidan finns inte.',
  ],
  page_missing_cta: [
    'Zur Startseite',
    'Go to the home page',
    'Aller à l’accueil',
    'Vai alla home page',
    'Ir a la página de inicio',
    'Naar de startpagina',
    'Gå til forsiden',
    'Till startsidan',
  ],
  passwords_differ: [
    'Die beiden Passwörter stimmen nicht überein.',
    'The two passwords are not the same.',
    'Les deux mots de passe ne sont pas identiques.',
    'Le due password non coincidono.',
    'Las dos contraseñas no coinciden.',
    'De twee wachtwoorden zijn niet gelijk.',
    'De to adgangskoder er ikke ens.',
    'Lösenorden är inte lika.',
  ],
  missing_characters: [
    'Zeichen fehlt in dieser Schrift',
    'Character missing in this font',
    'Caractère absent de cette police',
    'Carattere mancante in questo font',
    'Falta un carácter en esta fuente',
    'Teken ontbreekt in dit lettertype',
    'Tegn mangler i denne skrifttype',
    'Tecken saknas i det här typsnittet',
  ],
  email_confirmed: [
    'Ihre E-Mail-Adresse ist bestätigt.',
    'Your email address is confirmed.',
    'Votre adresse e-mail est confirmée.',
    'Il tuo indirizzo e-mail è confermato.',
    'Tu dirección de correo está confirmada.',
    'Je e-mailadres is bevestigd.',
    'Din e-mailadresse er bekræftet.',
    'Din e-postadress är bekräftad.',
  ],
};
/**
 * Gives the column of each language in the lists above, so both must keep the same sequence: "it"
 * is at index 3, which picks "Successivo" for `next`. A new language goes at the end here and at
 * the end of each list. Inserted anywhere else in just one of them, it would shift the later
 * languages, and customers would read a neighbour's language without any error.
 */
const order = ['de', 'en', 'fr', 'it', 'es', 'nl', 'da', 'sv'];

/**
 * Turns the table by language into one object of texts for a single language, nested under `web`
 * because the program asks for keys such as "web.network_status_message". For "fr", `next` becomes
 * "Suivant". The language must match an entry of `order` exactly. For another one, such as "pl",
 * `indexOf` returns -1, `words[-1]` is undefined, and each text becomes its own bare key: `next`
 * reads "next". The same happens to a single text whose list is too short, so a value is never
 * undefined.
 */
export const builtInTexts = (language: string) => ({
  web: Object.fromEntries(Object.entries(texts).map(([key, words]) => [key, words[order.indexOf(language)] ?? key])),
});
