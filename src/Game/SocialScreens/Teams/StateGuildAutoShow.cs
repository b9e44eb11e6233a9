using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;

namespace Trillium.SocialScreens;

/// <summary>Invites players without a team to join one.</summary>
public sealed class StateGuildAutoShow : PopUp
{
    public const string Id = "StateGuildAutoShow";

    const string LastShownKey = "AutoShowJoinGuildPanel";
    const int MinHoursBetweenInvitations = 120;

    public StateGuildAutoShow()
    {
        Children =
        [
            Panel = new Panel("Join a Team", Look.Leaf)
            {
                Y = 930, Size = new(996, 1330), OnClose = Close, Header = new Image(SeasonArt.FindPicture("picnic/header")) { Y = 350 },
                Children =
                [
                    new Picnic { Y = 450, Zoom = 0.84f },
                    new Label("Friends help each other!", Look.Text with { Size = 58, Weight = FontWeight.ExtraBold }) { Y = 820 },
                    new Label("Talk, ask for coins, and help when others ask. Helping is free!", Look.Text with { Size = 42 })
                    {
                        Y = 930, Size = new(740, 120), Wraps = true,
                    },
                    new PushButton("LOOK AROUND", Look.Honey) { Y = 1120, Size = new(600, 170), OnClick = OpenTeamPage },
                ],
            },
        ];
    }

    /// <summary>Whether to invite the player to join a team now.</summary>
    public static bool NeedToAutoShow()
    {
        // Players without a name are invited, too, because they can choose one on the team's page.
        if (TeamRules.FindObstacle() is not (null or PlaceholderReason.ProfileIncomplete)
            || !TimeServerManager.Throttle.HasElapsed(LastShownKey, MinHoursBetweenInvitations)) return false;
        // Restart the waiting time while the player has a team, so that players who leave it are usually not invited at once.
        if (SocialAccountData.HasGuild) TimeServerManager.Throttle.RecordNow(LastShownKey);
        return !SocialAccountData.HasGuild;
    }

    public override void OnEnter(bool isAnimated)
    {
        TimeServerManager.Throttle.RecordNow(LastShownKey);
        Scope.AfterReal(0.3f, () => Sounds.I.Play("Game Bonus_2_Points", 0.8f));
        base.OnEnter(isAnimated);
    }

    void OpenTeamPage()
    {
        Close();
        StateHome.I.Pages.Choose(TabType.Guild);
    }
}
