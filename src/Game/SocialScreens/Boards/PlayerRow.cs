using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Shows a player in a ranking.</summary>
sealed class PlayerRow : RankedRow<RankingRow>
{
    readonly Avatar avatar;
    readonly string caption;

    public PlayerRow(string caption, Action<RankingRow> onClicked) : this(new Avatar(), caption, onClicked) { }

    PlayerRow(Avatar avatar, string caption, Action<RankingRow> onClicked) : base(avatar)
    {
        (this.avatar, this.caption) = (avatar, caption);
        Clicked += () => onClicked(Item);
    }

    protected override void Show(RankingRow row)
    {
        var player = Person.FromRow(row);
        avatar.Show(player.Portrait, player.Country);
        Fill(row.Place, player.Name, row.Entry!.Value, row.IsOwn, caption);
    }
}
