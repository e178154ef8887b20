using Hubline;
using Hubline.ServerCommands;
using Quillon.Keystrand.Localisation;
using Errors = Hubline.Constants.errors;

namespace Amberlea.Mail;

/// <summary>Asks for the code of a coupon.</summary>
public sealed record CouponModalDialog(
    ModalDialogSceneController SceneController, int Priority = ModalDialogController.ModalDialogPriority.Default)
    : ModalDialog("", "", [], SceneController, Priority: Priority);

/// <summary>Sends a coupon's code to the server. The answer comes in a dialog of its own, the present by mail.</summary>
public sealed class CouponModalDialogView : MellixModalDialogView
{
    [Inject] private readonly IServerCommandFactory _serverCommandFactory = null!;
    [Inject] private readonly ModalDialogController _modalDialogController = null!;
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;
    [Inject] private readonly GenericModalDialogSceneController _genericModalDialogSceneController = null!;
    [Inject] private readonly MailController _mailController = null!;

    private TextField _inputField = null!;
    private ModalDialogViewButton _cancelButton = null!;
    private ModalDialogViewButton _redeemButton = null!;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        CloseWith(_cancelButton, "CANCEL", ModalDialogResultType.DECLINED);
        _redeemButton.SetLocalizedButtonText("COUPON_REDEEM");
        _inputField.SendWith(_redeemButton, Redeem);
        _inputField.TakeFocus();
        ObserveBlocker(() => CloseAsync(ModalDialogResultType.DISMISSED).Forget());
        AnimateIn();
    }

    /// <summary>Tells why there is no present. Only the first reason counts.</summary>
    public void OnRedeemFail(ServerCommand command) =>
        CreateResultDialog(command.Data?.errors is [var first, ..] ? OutcomeOf((Errors)first) : "ERROR");

    protected override void BuildPanel(Image panel)
    {
        panel.AddRibbon("COUPON_TITLE");
        panel.AddBody("COUPON_DESC");
        _inputField = panel.AddField("Code", "COUPON_HINT", 64);
        var buttons = panel.AddButtonRow();
        _cancelButton = ModalDialogViewButton.BuildSecondary(buttons);
        _redeemButton = ModalDialogViewButton.BuildPrimary(buttons);
    }

    private static string OutcomeOf(Errors error) => error switch
    {
        Errors.OFFLINE_ERROR => "OFFLINE",
        Errors.ERROR_COUPON_INVALID => "INVALID",
        Errors.ERROR_COUPON_EXPIRED => "EXPIRED",
        Errors.ERROR_COUPON_EXHAUSTED => "EXHAUSTED",
        _ => "ERROR",
    };

    private void Redeem()
    {
        _redeemButton.Enabled = false;
        _serverCommandFactory.CouponRedeem(_inputField.Text, OnRedeemSuccess, OnRedeemFail).Execute();
        CloseAsync(ModalDialogResultType.ACCEPTED).Forget();
    }

    private void OnRedeemSuccess(ServerCommand command)
    {
        if (command.Data is not EmptyData { IsSuccessStatusCode: true, errors.Count: 0 })
        {
            OnRedeemFail(command);
            return;
        }

        CreateResultDialog("SUCCESS");
        _mailController.CheckMailBox(true);
    }

    private void CreateResultDialog(string outcome) => _modalDialogController.Enqueue(new(
        _localisationProvider.GetString($"COUPON_{outcome}_TITLE"),
        _localisationProvider.GetString($"COUPON_{outcome}_DESC"),
        [new("OKAY")],
        _genericModalDialogSceneController));
}

public sealed class CouponModalDialogSceneController() : ModalDialogSceneController("CouponModalDialog");

[Scene("CouponModalDialog")]
public sealed class CouponModalDialogScene() : DialogScene<CouponModalDialogView>(900);
