using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.SocialScreens;

/// <summary>Lists the gifts in the player's mail.</summary>
public sealed class StateMailBox : PopUp
{
    readonly ListView<Social.MailMessage> list;
    readonly LetterBox letterBox = new() { Position = new(-8, 313) };
    readonly PushButton actionButton;

    public StateMailBox()
    {
        Name = "MailBox";
        Children =
        [
            Panel = new Panel("Mail", Look.Leaf)
            {
                Y = 930, Size = new(996, 1800), OnClose = Close,
                Header = new Image(SeasonArt.FindPicture("mail/header")) { Y = 428, Children = [letterBox] },
                Children =
                [
                    new CoinCounter { Position = new(-290, 262), Zoom = 0.8f },
                    list = new(() => new MailRow())
                    {
                        Y = 1060, Size = new(856, 676), Gap = 10, SpaceBefore = 16, SpaceAfter = 16,
                        EmptyContent = new Label("Your mailbox is empty", Look.Text with { Size = 58 }) { Anchor = Anchor.Center },
                    },
                    actionButton = new("", Look.Honey) { Y = 1505, Size = new(620, 182), OnClick = OnActionClicked },
                    new Label($"Gifts stay here for {TeamRules.GiftLifetimeDays} days", Look.SecondaryText with { Size = 33 }) { Y = 1650 },
                ],
            },
        ];
        Refresh();
    }

    protected override void OnCreate()
    {
        ITracking.I?.TrackEvent("teamchat_guild_bank_open");
        SocialMailManager.I.Changed += Refresh;
        ProfileCache.I.Loaded += Refresh;
    }

    protected override void OnDestroy()
    {
        SocialMailManager.I.Changed -= Refresh;
        ProfileCache.I.Loaded -= Refresh;
    }

    void Refresh()
    {
        list.Items = SocialMailManager.I.Gifts;
        letterBox.HasMail = list.Items.Count > 0;
        actionButton.Text = list.Items.Count > 0 ? "CLAIM ALL" : SocialAccountData.HasGuild ? "GO TO MY TEAM" : "FIND A TEAM";
        actionButton.Interactable = list.Items.Count == 0 || !list.Items.All(SocialMailManager.I.IsWaiting);
    }

    /// <summary>Claims all gifts. If there are none, opens the team's page.</summary>
    void OnActionClicked()
    {
        if (list.Items.Count > 0)
        {
            SocialMailManager.I.Claim(actionButton, list.Items);
            return;
        }
        Close();
        StateHome.I.Pages.Choose(TabType.Guild);
    }
}
