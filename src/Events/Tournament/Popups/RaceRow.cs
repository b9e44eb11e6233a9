using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Somebody's place: who they are, how many stars they have, and the present that waits there.</summary>
sealed class RaceRow : PaperRow<Standing>
{
    static readonly TextStyle strong = Look.Text with { Size = 47, Weight = FontWeight.ExtraBold };

    readonly TournamentEventConfig config;
    readonly Medal medal;
    readonly Label place, name, stars;
    readonly Avatar avatar = new() { Anchor = Anchor.Left, X = 160, Y = -4, Size = new(96, 96) };
    readonly Control present;
    readonly Image presentPicture;

    public RaceRow(TournamentEventConfig config)
    {
        this.config = config;
        Size = new(848, 124);
        Children =
        [
            medal = new() { Anchor = Anchor.Left, X = 59, Y = -5, Zoom = 0.94f },
            place = new("", strong) { Anchor = Anchor.Left, X = 59, Y = -5, Size = new(90, 60), Shrinks = true },
            avatar,
            name = new("", Look.Text with { Size = 42 })
            {
                Anchor = Anchor.Left, X = 376, Y = -5, Size = new(296, 60), Align = TextAlign.Left, Shrinks = true,
            },
            present = new("present")
            {
                Anchor = Anchor.Right, X = -264, Y = -6, Size = new(108, 112), OnClick = ShowContent,
                Children = [presentPicture = new("kit/gift") { Anchor = Anchor.Center, Size = new(98, 98) }, new PressFeel()],
            },
            new Image("icons/tournament") { Anchor = Anchor.Right, X = -154, Y = -7, Size = new(68, 68) },
            stars = new("", strong) { Anchor = Anchor.Right, X = -68, Y = -5, Size = new(96, 60), Shrinks = true },
        ];
    }

    protected override void Show(Standing standing)
    {
        Paper = standing.IsUser ? RowKind.Own : RowKind.Usual;
        Number(standing.Place);
        avatar.Show(standing.IsUser ? SocialAdapter.I.Portrait : Portrait.OfName(standing.Name), standing.Country);
        (name.Text, stars.Text) = (standing.Name, $"{standing.Score}");
    }

    /// <summary>One place after the other on the way up.</summary>
    protected override void Pass(int index) => Number(index + 1);

    void Number(int standing)
    {
        medal.Active = standing <= Medal.Count;
        if (medal.Active) medal.Show(standing);
        place.Text = medal.Active ? "" : $"{standing}";
        present.Active = config.RewardsOf(standing).Length > 0;
        presentPicture.Picture = Picture.Find(Presents.PictureOf(standing));
    }

    void ShowContent() =>
        Bubble.Show(present, [.. RewardData.Read(config.RewardsOf(Item.Place)).Select(reward => new Amount(reward.Kind.Picture, reward.Amount))]);
}
