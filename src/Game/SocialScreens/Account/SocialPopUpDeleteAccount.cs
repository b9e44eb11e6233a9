using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Deletes the account and the progress on this device, after the player has typed a word and confirmed once more.</summary>
public sealed class SocialPopUpDeleteAccount : SocialPopUp
{
    const string ConfirmWord = "CONFIRM";

    readonly InputField wordField = new(ConfirmWord) { Y = 1046, Size = new(600, 112), MaxLength = 20 };
    readonly PushButton deleteButton;
    readonly Box typingStep, confirmationStep;

    public SocialPopUpDeleteAccount()
    {
        Name = "DeleteAccount";
        var place = Game.Current.Get<ICloud>().Address is { Length: > 0 } address ? address : "this computer";
        var (linkedDevices, finalWarning) = SocialAccountData.DeviceCount > 1
            ? ("\nLinked devices keep the garden they last had, but lose the link.", "This device will start from the beginning")
            : ("", "Nobody can bring your garden back");
        Children =
        [
            Panel = new Box
            {
                Anchor = Anchor.Fill,
                Children =
                [
                    typingStep = new Panel("Delete Account", Look.Petal)
                    {
                        Y = 930, Size = new(996, 1450), OnClose = OnClickClose,
                        Children =
                        [
                            new Image("account/flower-wilted") { Position = new(-250, 420), Size = new(280, 300) },
                            new Label("All that you have grown will be gone:", Look.Text with { Size = 40 })
                            {
                                Position = new(150, 318), Size = new(440, 110), Wraps = true, Align = TextAlign.Left,
                            },
                            CreateRow("kit/home", $"Level {NumberLabel.GroupThousands(SocialAccountData.UserLevel)}", 432),
                            CreateRow("kit/coin", NumberLabel.GroupThousands(GameData.GetGem()), 498),
                            .. OwnTeam.I.Info is { } team ? new[] { CreateRow("kit/people", DescribeLoss(team), 564) } : [],
                            new Label($"Your name, messages and places in the rankings will be gone from {place}.\n"
                                + $"Friends keep the gifts that you gave them.{linkedDevices}", Look.SecondaryText with { Size = 36 })
                            {
                                Y = 760, Size = new(800, 300), Wraps = true, IsPlainText = true,
                            },
                            new Label($"Type {ConfirmWord} to continue", Look.Text with { Size = 38 }) { Y = 950 },
                            wordField,
                            deleteButton = new("DELETE", Look.Petal)
                            {
                                Y = 1236, Size = new(410, 142), Interactable = false, OnClick = () => ShowStep(true),
                            },
                        ],
                    },
                    confirmationStep = new Card
                    {
                        Y = 960, Size = new(860, 620), Active = false,
                        Children =
                        [
                            new Image("gate/rabbit-sorry") { Y = -120, Size = new(280, 346) },
                            new Label("Really say goodbye?", Look.Text with { Size = 54, Weight = FontWeight.ExtraBold }) { Y = 120 },
                            new Label(finalWarning, Look.SecondaryText with { Size = 36 }) { Y = 186, Size = new(740, 54), ShrinksToFit = true },
                            new PushButton("STAY", Look.Honey) { Y = 320, Size = new(450, 150), OnClick = OnClickClose },
                            new PushButton("DELETE", Look.Petal) { Y = 470, Size = new(260, 92), OnClick = () => Game.Scope.Run(Delete()) },
                        ],
                    },
                ],
            },
        ];
        wordField.Changed += () => deleteButton.Interactable = wordField.Text.ToUpperInvariant() == ConfirmWord;
    }

    void ShowStep(bool isConfirmation)
    {
        (typingStep.Active, confirmationStep.Active) = (!isConfirmation, isConfirmation);
        if (isConfirmation) confirmationStep.Appear(seconds: 0.2f);
    }

    IEnumerator<Wait> Delete()
    {
        SocialPopUpManager.ShowLoading("Deleting your account...");
        bool? isDeleted = null;
        void OnDeleted(bool success) => isDeleted = success;
        SocialListener.I.OnDeletedAccount += OnDeleted;
        AccountDeletionNotice.Suppress(SocialAccountData.UserID);
        try
        {
            UserManager.I.DeleteAccount();
            yield return Wait.Until(() => isDeleted is not null);
        }
        finally
        {
            SocialListener.I.OnDeletedAccount -= OnDeleted;
            SocialPopUpManager.HideLoading(isDeleted == true ? "Success!" : "Failed!");
        }
        ShowStep(false);
        if (isDeleted != true)
        {
            // The cloud may have deleted the account, although its answer was lost.
            if (FirebaseManager.IsOffline) SocialPopUpManager.ShowPopUp(new SocialPopUpNotice("The server does not answer. Please try again later."));
            yield break;
        }
        Close();
        GameData.DeleteDeviceData();
    }

    /// <summary>Most teams continue without the player.</summary>
    static string DescribeLoss(GuildInfo team) =>
        (team.IsDeletedWithout(SocialAccountData.UserID) ? "" : "Place in ") + ProfanityFilter.ReplaceAll(team.Name);

    static Row CreateRow(string picture, string text, float y) => new()
    {
        Position = new(-52, y), Pivot = new(0, 0.5f), Gap = 16,
        Children =
        [
            new Image(picture) { Size = new(54, 54) },
            new Label(text, Look.Text with { Size = 38, Weight = FontWeight.ExtraBold })
            {
                Size = new(370, 54), Align = TextAlign.Left, ShrinksToFit = true, IsPlainText = true,
            },
        ],
    };
}
