import { addresses, addressTables } from './accounts/addresses';
import { codeTables } from './accounts/codes';
import { moving } from './accounts/old-shop';
import { passwordChanges } from './accounts/password-changes';
import { profile } from './accounts/profile';
import { registration } from './accounts/registration';
import { sessionTables } from './accounts/sessions';
import { signIn } from './accounts/sign-in';
import type { Area } from './area';
import { cart } from './cart/cart';
import { coupons } from './cart/coupons';
import { pickup } from './cart/pickup';
import { cartTables } from './cart/tables';
import { catalogue } from './catalogue/catalogue';
import { calendar, calendarTables } from './design/calendar';
import { designs, designTables } from './design/designs';
import { layouts } from './design/layouts/layouts';
import { packs } from './design/packs';
import { themes } from './design/themes';
import { mailTables } from './mail/mails';
import { cancelling, captchaTables } from './orders/cancel';
import { invoices } from './orders/invoice';
import { orders } from './orders/orders';
import { submitting } from './orders/submit';
import { orderTables } from './orders/tables';
import { dropIn } from './payment/drop-in';
import { providers } from './payment/providers';
import { paymentStatus } from './payment/status';
import { paymentTables } from './payment/tables';
import { albums } from './photos/albums';
import { photoChanges } from './photos/changes';
import { library } from './photos/library';
import { phoneTables, phoneUpload } from './photos/phone';
import { photoTables } from './photos/tables';
import { uploads } from './photos/upload';
import { copying } from './projects/copy';
import { projectLists } from './projects/list';
import { opening } from './projects/open';
import { photoLists } from './projects/photo-list';
import { saving } from './projects/save';
import { projectTables } from './projects/tables';
import { feedback, feedbackTables } from './service/feedback';
import { newsletter, newsletterTables } from './service/newsletter';
import { frequentQuestions } from './service/questions';
import { settings, settingTables } from './service/settings';
import { invitations } from './sharing/invitations';
import { sharedProjects } from './sharing/projects';
import { sharingTables } from './sharing/tables';

/** The tables of all areas. Missing tables are created at each start. */
export const tables: readonly string[] = [
  sessionTables,
  codeTables,
  addressTables,
  mailTables,
  feedbackTables,
  newsletterTables,
  settingTables,
  calendarTables,
  designTables,
  projectTables,
  photoTables,
  sharingTables,
  cartTables,
  orderTables,
  paymentTables,
  captchaTables,
  phoneTables,
];

/** All areas of the backend. A new area adds one line here. */
export const areas: readonly Area[] = [
  signIn,
  registration,
  moving,
  passwordChanges,
  profile,
  addresses,
  newsletter,
  feedback,
  frequentQuestions,
  settings,
  catalogue,
  layouts,
  themes,
  designs,
  packs,
  calendar,
  saving,
  opening,
  copying,
  photoLists,
  uploads,
  library,
  albums,
  photoChanges,
  invitations,
  sharedProjects,
  cart,
  coupons,
  submitting,
  orders,
  paymentStatus,
  dropIn,
  providers,
  projectLists,
  phoneUpload,
  pickup,
  cancelling,
  invoices,
];
