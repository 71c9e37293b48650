import { computed, effect, inject, Injectable, resource, signal } from '@angular/core';
import { DataService } from '#web/api/data-service';
import { reloadWhenBack } from '#web/api/mend-when-back';
import type { IdeaPageRecord, Theme, ThemeResource } from '#web/api/records/themes';
import { themeOf } from '#web/api/stored-projects';
import { suitsProject } from '#web/document/designs/apply-design';
import { colourOfPicture, type PictureColour } from '#web/document/designs/readable-texts';
import {
  ownBackground,
  readResources,
  type Resource,
  type ResourceSet,
} from '#web/document/designs/resources/read-resources';
import { offeredThemes } from '#web/document/designs/theme-list';
import { ProjectSession } from '../project-session';

/**
 * The themes, designs and resources that the shop offers for the open project. Each list is loaded once, or again if
 * loading failed.
 */
@Injectable()
export class DesignStore {
  private readonly shop = inject(DataService);
  private readonly session = inject(ProjectSession);
  private readonly answers = new Map<string, Promise<unknown>>();

  readonly isDesigner = computed(() => this.session.user.user()?.isDesigner === 'Yes');
  /** Signed-in customers can save pages as designs for their next book. Only designers can publish them. */
  readonly maySave = this.session.user.isSignedIn;
  /** Set once the customer looks at designs. */
  readonly isChoosing = signal(false);
  /** Id of the project's theme. Empty without one. */
  readonly themeId = computed(() => themeOf(this.session.editor.project().design?.themeId) ?? '');
  private readonly product = computed(
    () => {
      const { productCode, idpageGroupCode } = this.session.product();
      return { productCode, idpageGroupCode };
    },
    { equal: (a, b) => a.productCode === b.productCode },
  );
  /** The product, once its designs may be loaded. That is after the first page is shown. */
  private readonly ready = computed(() => (this.session.view.hasShown() ? this.product() : undefined));

  /** Resources that are available to every project, whatever its theme. */
  readonly common = reloadWhenBack(resource({ params: () => this.ready(), loader: () => this.loadCommon() }));
  readonly ofTheme = reloadWhenBack(
    resource({
      params: () => (this.ready() && this.themeId() ? { themeId: this.themeId(), ...this.ready() } : undefined),
      loader: ({ params }) => this.resourcesOf(params.themeId),
    }),
  );
  readonly loadedDesigns = reloadWhenBack(
    resource({
      params: () => this.ready() && { themeId: this.themeId(), ...this.ready() },
      loader: ({ params }) => this.designsOf(params.themeId),
    }),
  );
  /** Designs that customers have saved themselves. They belong to no theme. */
  private readonly keptDesigns = reloadWhenBack(
    resource({
      params: () => {
        const [product, customer] = [this.ready(), this.session.user.token()];
        return this.isChoosing() && !this.isDesigner() && product && customer ? { product, customer } : undefined;
      },
      loader: async ({ params: { product } }) => {
        const reply = await this.shop.getIdPageList({ ...product, jsonReqired: 'Yes' });
        return reply.success ? reply.data.filter(({ isOwner }) => isOwner) : undefined;
      },
    }),
  );
  /** Designs that were saved, published, withdrawn or deleted since the lists were loaded. */
  private readonly changes = signal<ReadonlyMap<string, IdeaPageRecord | undefined>>(new Map());
  readonly designs = computed(() => {
    const changes = this.changes();
    const ofTheme = this.loadedDesigns.value() ?? [];
    const there = new Set(ofTheme.map(({ ID }) => ID));
    const loaded = [...ofTheme, ...(this.keptDesigns.value() ?? []).filter(({ ID }) => !there.has(ID))];
    const known = new Set(loaded.map(({ ID }) => ID));
    const added = [...changes.values()].filter((design) => design && !known.has(design.ID));
    return [...loaded.map((design) => (changes.has(design.ID) ? changes.get(design.ID) : design)), ...added].filter(
      (design) => design !== undefined,
    );
  });
  /** The designs of the library that suit the project. */
  readonly library = computed(() =>
    this.designs().filter((design) => design.status === 'Active' && this.suits(design)),
  );
  readonly own = computed(() => this.designs().filter((design) => design.isOwner && this.suits(design)));
  /**
   * Backgrounds that the customer has uploaded, newest first. `ownBackgrounds` adds those that are already on the
   * pages.
   */
  readonly uploaded = signal<readonly Resource[]>([]);
  readonly ownBackgrounds = computed(() => {
    const { editor, photos, albumCode } = this.session;
    const used = editor.project().pages.flatMap(({ objects }) =>
      objects.flatMap((object) => {
        if (object.elementType !== 'background' || object.owner !== 'user') return [];
        const { currentImageName: file, imageAlbumCode = albumCode(), imageWidth: width, imageHeight: height } = object;
        if (!file || photos.photo(file) || !width || !height) return [];
        return ownBackground(file, imageAlbumCode, { width, height }, object.pixels);
      }),
    );
    const all = [...this.uploaded().filter((each) => each.albumCode === albumCode()), ...used];
    return all.filter(({ file }, index) => all.findIndex((each) => each.file === file) === index);
  });

  constructor() {
    // Keeps the theme in the address, so that it survives a reload before the project is saved. Also follows undo.
    effect(() => {
      const { editor, view, router } = this.session;
      const themeId = editor.project().design?.themeId ?? null;
      // Another navigation, for example to another product, goes first.
      if (!view.hasShown() || router.currentNavigation()) return;
      if ((router.parseUrl(router.url).queryParams['themeId'] ?? null) === themeId) return;
      void router.navigate([], { queryParams: { themeId }, queryParamsHandling: 'merge', replaceUrl: true });
    });
  }

  note(id: string, design?: IdeaPageRecord): void {
    this.changes.update((changes) => new Map([...changes, [id, design]]));
  }

  /** The themes to choose from, followed by the drafts of designers. */
  themes(): Promise<readonly Theme[] | undefined> {
    return this.once('themes', async () => {
      const reply = await this.shop.getCategorisedThemes({ ...this.product(), catId: '', isDefault: 'No' });
      return reply.success ? offeredThemes(reply) : undefined;
    });
  }

  /** The designs of a theme, or of the product if the project has no theme. */
  designsOf(themeId: string): Promise<readonly IdeaPageRecord[] | undefined> {
    return this.once(`designs ${themeId}`, async () => {
      const { product } = this.session;
      if (!themeId && !product().settings['isShowDesignPages']) return [];
      const themeCode = themeId || undefined;
      const reply = await this.shop.getIdPageList({ ...this.product(), themeCode, jsonReqired: 'Yes' });
      return reply.success ? reply.data : undefined;
    });
  }

  /** The designs of a theme that suit the open project. */
  async suitableDesignsOf(themeId: string): Promise<readonly IdeaPageRecord[] | undefined> {
    const designs = await this.designsOf(themeId);
    return designs?.filter((design) => design.status === 'Active' && this.suits(design));
  }

  /** Colours of the backgrounds in a theme's designs, and of the project's photos. */
  async coloursFor(themeId: string): Promise<PictureColour> {
    const sets = await Promise.all([this.loadCommon(), themeId ? this.resourcesOf(themeId) : undefined]);
    const backgrounds = sets.flatMap((set) => set?.background ?? []).flatMap(({ members }) => members);
    const colours = new Map(backgrounds.map(({ file, colour }) => [file, colour]));
    const ofPicture = colourOfPicture(this.session.context());
    return (file, at) => (at ? undefined : colours.get(file)) ?? ofPicture(file, at);
  }

  private async loadCommon(): Promise<ResourceSet | undefined> {
    const reply = await this.shop.getDefaultThemeCodeWithProduct(this.product());
    if (!reply.success) return undefined;
    const [theme] = reply.data;
    // A product without a default theme has no common resources.
    return theme?.code ? this.resourcesOf(theme.code) : readResources({});
  }

  private resourcesOf(themeId: string): Promise<ResourceSet | undefined> {
    return this.once(`resources ${themeId}`, async () => {
      const { productCode } = this.product();
      const reply = await this.shop.loadThemeResource({ themeId, productCode, elementType: '' });
      return reply.success ? readResources(reply.data) : undefined;
    });
  }

  /** Sample photos with which designers try out a theme. */
  async photosOf(themeId: string): Promise<readonly ThemeResource[]> {
    const { productCode } = this.product();
    const reply = await this.shop.loadThemeResource({ themeId, productCode, elementType: 'PHOTOS' });
    return (reply.success && reply.data.PHOTOS) || [];
  }

  private suits(design: IdeaPageRecord): boolean {
    const { editor, product } = this.session;
    return this.isDesigner() || suitsProject(design, editor.project(), product());
  }

  /** Loads each list once for each product, because the same editor may later show another product. */
  private async once<Answer>(name: string, ask: () => Promise<Answer>): Promise<Answer> {
    const key = `${this.product().productCode} ${name}`;
    const asked = (this.answers.get(key) as Promise<Answer> | undefined) ?? ask();
    this.answers.set(key, asked);
    const answer = await asked;
    if (answer === undefined) this.answers.delete(key);
    return answer;
  }
}
