using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Row of a participant in the standings: place, name, points and the present for this place.</summary>
sealed class RaceRow : PaperRow<Standing>
{
    static readonly TextStyle boldStyle = Look.Text with { Size = 47, Weight = FontWeight.ExtraBold };

    readonly TournamentEventConfig config;
    readonly Medal medal;
    readonly Label placeLabel, nameLabel, pointsLabel;
    readonly Avatar avatar = new() { Anchor = Anchor.Left, X = 160, Y = -4, Size = new(96, 96) };
    readonly Control present;
    readonly Image presentPicture;

    /// <param name="config">Configuration of the race. The event may already have left it: the list creates rows while it scrolls.</param>
    public RaceRow(TournamentEventConfig config, string pointsPicture)
    {
        this.config = config;
        Size = new(848, 124);
        Children =
        [
            medal = new() { Anchor = Anchor.Left, X = 59, Y = -5, Zoom = 0.94f },
            placeLabel = new("", boldStyle) { Anchor = Anchor.Left, X = 59, Y = -5, Size = new(90, 60), ShrinksToFit = true },
            avatar,
            nameLabel = new("", Look.Text with { Size = 42 })
            {
                Anchor = Anchor.Left, Pivot = new(0, 0.5f), X = 228, Y = -5, Height = 60, Align = TextAlign.Left, ShrinksToFit = true,
            },
            present = new("present")
            {
                Anchor = Anchor.Right, X = -264, Y = -6, Size = new(108, 112), OnClick = ShowContent,
                Children = [presentPicture = new("kit/gift") { Anchor = Anchor.Center, Size = new(98, 98) }, new PressEffect()],
            },
            new Image(pointsPicture) { Anchor = Anchor.Right, X = -154, Y = -7, Size = new(68, 68) },
            pointsLabel = new("", boldStyle) { Anchor = Anchor.Right, X = -68, Y = -5, Size = new(96, 60), ShrinksToFit = true },
        ];
    }

    protected override void Show(Standing standing)
    {
        Background = standing.IsUser ? RowStyle.Highlighted : RowStyle.Default;
        ShowPlace(standing.Place);
        avatar.Show(standing.IsUser ? SocialAdapter.I.Portrait : Portrait.FromName(standing.Name), standing.Country);
        (nameLabel.Text, pointsLabel.Text) = (standing.Name, NumberLabel.GroupThousands(standing.Score));
    }

    /// <summary>Shows the row's new place while the player's row climbs past others.</summary>
    protected override void OnPositionChanged(int currentIndex) => ShowPlace(currentIndex + 1);

    void ShowPlace(int placeNumber)
    {
        medal.Active = placeNumber <= Medal.Count;
        if (medal.Active) medal.Show(placeNumber);
        placeLabel.Text = medal.Active ? "" : $"{placeNumber}";
        present.Active = config.GetRewards(placeNumber).Length > 0;
        nameLabel.Width = present.Active ? 296 : 408;
        presentPicture.Picture = Picture.Find(Presents.GetPicture(placeNumber));
    }

    void ShowContent() =>
        Tooltip.Show(present,
            [.. RewardData.ToRewards(config.GetRewards(Item.Place)).Select(reward => new AmountIcon(reward.Kind.Picture, reward.Amount))]);
}
