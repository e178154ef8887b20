using System.Numerics;
using Amberlea.Events;
using Amberlea.Hive;

namespace Amberlea.Visitor;

/// <summary>Odile's present. It stands by her chair when the player comes back after the day's rent.</summary>
public sealed class HCCharacterGiftView : SortedView
{
    private const float FADE_DURATION = 0.2f;

    private static readonly Color TITLE = new(1, 0.97f, 0.85f);
    private static readonly Color RIBBON = new(0, 0.65f, 0.88f);

    [Inject] private readonly HCCharacterController _controller = null!;
    [Inject] private readonly ModalDialogController _dialogs = null!;
    [Inject] private readonly EventItemFeedbackModalDialogSceneController _giftDialog = null!;
    [Inject] private readonly OffScreenIndicatorPanel _arrows = null!;
    private SceneObject _giftSpriteHolder = null!;
    private SpriteRenderer _giftSpriteRenderer = null!;
    private AttentionBadgeUI _badge = null!;

    public static HCCharacterGiftView Build(SceneObject root)
    {
        var gift = root.Add<HCCharacterGiftView>();
        gift.Object.Add<PassesDragsToCamera>();
        gift._giftSpriteHolder = root.AddAt("Gift");
        gift._giftSpriteRenderer = gift._giftSpriteHolder.AddStanding("hive-present");
        gift._giftSpriteRenderer.CatchTaps();
        gift._badge = gift._giftSpriteHolder.AddBadge(new(0.4f, 0.8f));
        gift._giftSpriteHolder.Active = false;
        return gift;
    }

    public void HandleTap()
    {
        if (!_controller.IsRandomGiftReady)
            return;

        _controller.GiveRandomGift(out var gift);
        _badge.SetAttentionBadgeLevel(AttentionLevel.None);
        _arrows.DeregisterIndicatorTarget(Object);
        HiveEffects.Pop(Object, Transform.Position + new Vector3(0, 0.5f, 0), size: 2);
        _giftSpriteRenderer.FadeTo(0, FADE_DURATION, Ease.OutQuint).OnCompleted(() => _giftSpriteHolder.Active = false);
        _dialogs.Enqueue(new RewardModalDialog(
            "HC_CHAR_GIFT", "HC_CHAR_GIFT", [new("OKAY")], _giftDialog, new(gift), TITLE, RIBBON, HideAmountIfOnlyOne: true));
    }

    protected override void OnTapped() => HandleTap();

    protected override void OnStart()
    {
        base.OnStart();
        if (_controller.IsDailyRewardReady || !_controller.IsRandomGiftReady)
            return;

        _giftSpriteHolder.Active = true;
        _badge.SetAttentionBadgeLevel(AttentionLevel.High);
        _arrows.RegisterIndicatorTarget(Object);
    }
}
