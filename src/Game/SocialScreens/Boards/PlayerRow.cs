using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Shows a player in a ranking, with the name of their team.</summary>
sealed class PlayerRow : RankedRow<RankingRow>
{
    readonly Avatar avatar;
    readonly Label teamLabel;
    readonly string scoreCaption;

    public PlayerRow(string scoreCaption, Action<RankingRow> onClicked) : this(new Avatar(), CreateTeamLabel(), scoreCaption, onClicked) { }

    PlayerRow(Avatar avatar, Label teamLabel, string scoreCaption, Action<RankingRow> onClicked) : base(avatar, teamLabel)
    {
        (this.avatar, this.teamLabel, this.scoreCaption) = (avatar, teamLabel, scoreCaption);
        Clicked += () => onClicked(Item);
    }

    protected override void Show(RankingRow row)
    {
        var player = Person.FromRow(row);
        avatar.Show(player.Portrait, player.Country);
        teamLabel.Text = row.Entry!.GuildName;
        teamLabel.Active = teamLabel.Text.Length > 0;
        Fill(row.Place, player.Name, row.Entry.Value, row.IsOwn, scoreCaption);
    }

    static Label CreateTeamLabel() => new("", Look.SecondaryText with { Size = 31 })
    {
        Anchor = Anchor.Fill, Y = 25, Align = TextAlign.Left, ShrinksToFit = true, IsPlainText = true,
    };
}
