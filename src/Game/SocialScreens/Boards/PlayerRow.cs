using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Shows a player in a ranking.</summary>
sealed class PlayerRow : RankedRow<RankingRow>
{
    readonly Avatar avatar;
    readonly string scoreCaption;

    public PlayerRow(string scoreCaption, Action<RankingRow> onClicked) : this(new Avatar(), scoreCaption, onClicked) { }

    PlayerRow(Avatar avatar, string scoreCaption, Action<RankingRow> onClicked) : base(avatar)
    {
        (this.avatar, this.scoreCaption) = (avatar, scoreCaption);
        Clicked += () => onClicked(Item);
    }

    protected override void Show(RankingRow row)
    {
        var player = Person.FromRow(row);
        avatar.Show(player.Portrait, player.Country);
        Fill(row.Place, player.Name, row.Entry!.Value, row.IsOwn, scoreCaption);
    }
}
