/*
 * Shows the game's dialogs one by one with sample content. Each sample class hands a finished
 * dialog description to DialogSample, whose Opener waits for the inventory and the texts, loads
 * the scene that the dialog names, fills it, awaits the answer, unloads it and goes back to the
 * list. FailureSample takes a similar path for the error dialog, which is loaded by its own key
 * and shown without those waits. A new sample needs just a class with a scene key and a
 * description.
 */
using Amberlea.Hive;
using Amberlea.Mail;
using Amberlea.Recipes;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Gallery;

/// <summary>The list of dialogs.</summary>
[Scene(LIST)]
public sealed class DialogsPage() : GalleryList(LIST)
{
    public const string LIST = KEY + "/Dialogs";
}

/// <summary>Opens one dialog with sample words over the meadow, and goes back to the list with its answer.</summary>
public abstract class DialogSample(ModalDialog dialog) : GalleryPage("")
{
    /// <summary>
    /// Static, like Items below, because the samples use it in the arguments to their base
    /// constructor, where no instance member can be reached.
    /// </summary>
    protected static IReadOnlyList<ButtonInfo> Continue { get; } = [new("CONTINUE")];

    /// <summary>
    /// Binds the sample game, from which the Opener gets its inventory and texts.
    /// </summary>
    public override void Bind(Bindings bindings) => SampleGame.Bind(bindings);

    /// <summary>
    /// Each string is an ID and an amount joined by a colon, such as "ITEM_NECTAR:250".
    /// </summary>
    protected static ReadOnlyItemCollection Items(params IReadOnlyList<string> items) => new([.. items.Select(ItemAmount.Parse)]);

    protected override void Fill(Canvas canvas) => canvas.Object.Add(new Opener(dialog));

    private sealed class Opener(ModalDialog dialog) : Component
    {
        private Inventory _inventory = null!;
        private ILocalisationProvider _texts = null!;

        [Inject]
        public void Init(Inventory inventory, ILocalisationProvider texts) => (_inventory, _texts) = (inventory, texts);

        protected override void OnStart() => Show().Forget();

        private async Task Show()
        {
            // Both waits come before the scene is loaded, so that the dialog is not built while
            // items or texts are still missing.
            await Await(_inventory.InitialisationAwaiter);
            await Until(() => _texts.IsGameLocalisationsReady);
            var scenes = Object.Runtime.Scenes;
            // The dialog's own controller names the scene, so one Opener serves every kind of
            // dialog. This scene's container is passed along for the loaded scene to draw on.
            var scene = scenes.Load(dialog.SceneController.SceneAssetID, Object.Scene.Container);
            await scene.Loaded;
            var view = scene.Scene.Find<ModalDialogView>()!;
            // The view can be found only once the scene is loaded, and has to be built before its
            // answer is awaited.
            view.BuildDialog(dialog);
            // The answer itself is dropped: whichever button is pressed, the sample goes back to
            // the list. Destroyed ties the wait to the life of this component.
            await view.GetResultAsync(Destroyed);
            // Unloaded before the page changes, because the dialog's scene was loaded beside this
            // one.
            await scenes.Unload(scene);
            Object.GoTo(DialogsPage.LIST);
        }
    }
}

[Scene(DialogsPage.LIST + "/Message")]
public sealed class MessageSample() : DialogSample(new(
    "DATA_ERASURE_FAILED_TITLE", "DATA_ERASURE_FAILED_DESC", [new("OKAY")], new GenericModalDialogSceneController()));

/// <summary>
/// Two answers and an image, where the message above has one answer and none.
/// </summary>
[Scene(DialogsPage.LIST + "/Question")]
public sealed class QuestionSample() : DialogSample(new(
    "PROMPT_REVIEW_TITLE", "PROMPT_REVIEW_DESC", [new("YES"), new("NO")], new GenericModalDialogSceneController(),
    ImagePath: "icon-level-star"));

/// <summary>
/// Finished sentences take the place of text keys here, and each answer has a picture key next to
/// its own key.
/// </summary>
[Scene(DialogsPage.LIST + "/Picture")]
public sealed class PictureSample() : DialogSample(new(
    "A new neighbour", "She has unpacked her kettle, and nothing else yet.", [new("YES", "HUD_Mail"), new("NO", "icon-cross")],
    new GenericImageBodyDialogSceneController(), BodyImagePath: "BUILDING_GARDEN"));

/// <summary>
/// Six copies of the paragraph, parted by blank lines, show how the dialog copes with more text
/// than the others have. The list of answers is empty, so the end has to come from the dialog's own
/// controls.
/// </summary>
[Scene(DialogsPage.LIST + "/Info")]
public sealed class InfoSample() : DialogSample(new(
    "How honey is made",
    string.Join("\n\n", Enumerable.Repeat("First somebody has to find a flower that is awake. Then she tells it a joke, and while it laughs, she takes the nectar home. At home it is stirred, tasted, stirred again, and mostly eaten. What is left is honey.", 6)),
    [],
    new MoreInfoModalDialogSceneController(),
    ImagePath: "NavigationIcon_Garden",
    BodyImagePath: "ITEM_030"));

[Scene(DialogsPage.LIST + "/Request")]
public sealed class RequestSample() : DialogSample(new RequestModalDialog(
    "NEW_ERRAND_TITLE", "Could you spare three jars of linden honey? My tea has been lonely since Tuesday.", Continue,
    new RequestModalDialogSceneController(), null, Palette.CORAL.Base));

/// <summary>
/// The picture and the TargetID name the same friend and have to be changed together.
/// </summary>
[Scene(DialogsPage.LIST + "/Note")]
public sealed class NoteSample() : DialogSample(new(
    "Lulu was here", "I borrowed your watering can. I will bring it back when it has stopped raining.", Continue,
    new ForestFriendModalDialogSceneController(), ImagePath: "FORESTFRIEND_001_Full", TargetID: "FORESTFRIEND_001"));

[Scene(DialogsPage.LIST + "/Reward")]
public sealed class RewardSample() : DialogSample(new RewardModalDialog(
    "A sweet thank-you!", "“Your honey saved my tea party. Here, take these for the garden!”", [new("Collect")],
    new RewardModalDialogSceneController(), Items("ITEM_NECTAR:250", "ITEM_030:1", "ITEM_HC:5", "ITEM_001:12")));

/// <summary>
/// Ten items, one with a five-digit amount, try out the space that four items leave unused in the
/// sample above.
/// </summary>
[Scene(DialogsPage.LIST + "/Many rewards")]
public sealed class ManyRewardsSample() : DialogSample(new RewardModalDialog(
    "The whole cellar",
    "Somebody has counted it twice and got tired both times.",
    [new("Collect")],
    new RewardModalDialogSceneController(),
    Items("ITEM_NECTAR:12500", "ITEM_030:1", "ITEM_HC:5", "ITEM_001:12", "ITEM_XP:40", "FLOWER_004:2", "DECORATION_009:1", "ITEM_413:3",
        "ITEM_101:7", "ITEM_031:2")));

/// <summary>
/// The flower among the items gives ShowFullPlant something to act on.
/// </summary>
[Scene(DialogsPage.LIST + "/Cards")]
public sealed class CardsSample() : DialogSample(new RewardModalDialog(
    "The house stands", "And this was still in the attic.", [new("TAP_TO_CONTINUE")], new LargeItemFeedbackModalDialogSceneController(),
    Items("ITEM_NECTAR:250", "FLOWER_004:2", "DECORATION_009:1"), ShowFullPlant: true));

/// <summary>
/// The level stands in the place of the title, and the text is left empty.
/// </summary>
[Scene(DialogsPage.LIST + "/Level")]
public sealed class LevelSample() : DialogSample(new LevelUpModalDialog(
    "12", "", Continue, new LevelUpModalDialogSceneController(), Items("UPGRADE_MERGETABLE_009:1", "FLOWER_011:1", "ITEM_HC:6")));

[Scene(DialogsPage.LIST + "/Upgrade")]
public sealed class UpgradeSample() : DialogSample(new UpgradeModalDialog(
    "A bigger pot", "It holds 400 nectar now. Somebody has already tried to bathe in it.", Continue,
    new UpgradeModalDialogSceneController(), Items("ITEM_030:1", "ITEM_HC:5"), ImagePath: "ITEM_NECTAR", BodyImagePath: "glow",
    PlusImagePath: "ui-plus", DecorImagePath: "particle-leaf"));

/// <summary>
/// No list of answers is passed, unlike in most samples; the price and the item on offer are
/// arguments instead.
/// </summary>
[Scene(DialogsPage.LIST + "/TableOffer")]
public sealed class TableOfferSample() : DialogSample(new MergeTableOfferModalDialog(
    "MERGE_TABLE_OFFER_TITLE", "MERGE_TABLE_OFFER_DESCRIPTION", new MergeTableOfferModalDialogSceneController(), HCCost: 2, "ITEM_002d"));

[Scene(DialogsPage.LIST + "/Bee")]
public sealed class BeeSample() : DialogSample(new NewBeeModalDialog(
    "NEW_BEE", "Pim", "“I got up before the sun did. It looked surprised.”", "Looks after the garden", Continue,
    new NewBeeModalDialogSceneController(), ImagePath: "BEE_GARDENER_01"));

/// <summary>
/// Title, text and answers are empty, so what the dialog shows has to come from the three IDs: the
/// recipe, its group and the bee.
/// </summary>
[Scene(DialogsPage.LIST + "/Recipe")]
public sealed class RecipeSample() : DialogSample(new NewRecipeModalDialog(
    "", "", [], new NewRecipeModalDialogSceneController(), new ID("RECIPE_ITEM_413"), new ID("RECIPEGROUP_BAKERY02"),
    new ID("BEE_CRAFTER_03")));

/// <summary>
/// Five paragraphs and seven items together test a long text and a long row of gifts in one letter;
/// the mail below is the short case.
/// </summary>
[Scene(DialogsPage.LIST + "/Long letter")]
public sealed class LongLetterSample() : DialogSample(new MailModalDialog(
    "The friends of the old weather station",
    string.Join("\n\n", Enumerable.Repeat("Dear gardener, it has rained here since you left, and nobody minds. We have counted the drops and stopped at nine thousand. The tenth thousand we leave to you.", 5)),
    [new("OKAY")],
    new MailModalDialogSceneController(),
    Items("ITEM_HC:10", "ITEM_NECTAR:1250", "ITEM_030:1", "ITEM_001:12", "FLOWER_004:2", "DECORATION_009:1", "ITEM_XP:40")));

[Scene(DialogsPage.LIST + "/Mail")]
public sealed class MailSample() : DialogSample(new MailModalDialog(
    "Quillon", "Thank you for waiting while we mended the roof. Nobody was hurt, only a little wet.", [new("OKAY")],
    new MailModalDialogSceneController(), Items("ITEM_HC:10", "ITEM_NECTAR:50")));

[Scene(DialogsPage.LIST + "/Coupon")]
public sealed class CouponSample() : DialogSample(new CouponModalDialog(new CouponModalDialogSceneController()));

[Scene(DialogsPage.LIST + "/Newsletter")]
public sealed class NewsletterSample()
    : DialogSample(new NewsletterSubscribeModalDialog(new NewsletterSubscribeModalDialogSceneController()));

/// <summary>Opens the error dialog as players see it, or with what developers want to know.</summary>
public abstract class FailureSample(string? report) : GalleryPage("")
{
    /// <summary>
    /// Both error samples bind the game for developers; what tells them apart is the report.
    /// </summary>
    public override void Bind(Bindings bindings) => SampleGame.Bind(bindings, isForDevelopers: true);

    protected override void Fill(Canvas canvas) => canvas.Object.Add(new Opener(report));

    private sealed class Opener(string? report) : Component
    {
        protected override void OnStart() => Show().Forget();

        /// <summary>
        /// Waits for neither inventory nor texts, only for the error scene itself. The response is
        /// dropped, and the list comes back after the unload.
        /// </summary>
        private async Task Show()
        {
            var scenes = Object.Runtime.Scenes;
            var scene = scenes.Load(ErrorDialog.KEY, Object.Scene.Container);
            await scene.Loaded;
            await scene.Scene.Find<ErrorDialogView>()!.ShowErrorAndWaitForResponseAsync(report);
            await scenes.Unload(scene);
            Object.GoTo(DialogsPage.LIST);
        }
    }
}

/// <summary>
/// Null means no report, which gives the dialog as players see it.
/// </summary>
[Scene(DialogsPage.LIST + "/Error")]
public sealed class ErrorSample() : FailureSample(null);

/// <summary>
/// The stack trace is taken when the sample is constructed, so the report shows the calls that led
/// to this page beneath an invented first line.
/// </summary>
[Scene(DialogsPage.LIST + "/Report")]
public sealed class ReportSample() : FailureSample("InvalidOperationException: A bee has lost her way.\n" + Environment.StackTrace);
