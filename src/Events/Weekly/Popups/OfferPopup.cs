using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Sells one hour in which found animals count twice, together with some coins and a booster.</summary>
public sealed class OfferPopup : PopUp
{
    static readonly RewardData[] content = [new("DCOt", 60), new("C", 100), new("M", 1)];

    readonly WeeklyChallengeGameEvent week;

    public OfferPopup(WeeklyChallengeGameEvent week)
    {
        this.week = week;
        Name = "WeeklyChallengeOffer";
        Children =
        [
            new Rays { Y = 500 },
            Panel = new Panel($"{week.Animal.Name} Offer", Look.Berry)
            {
                Y = 1080, Size = new(900, 980), OnClose = Close,
                Hero = new Image(week.Animal.DoubledPicture) { Size = new(420, 420), Children = [new Wobble { Strength = 0.25f }] },
                Children =
                [
                    new Label(
                        $"For an hour every {week.Animal.Guest.Name}\ncounts twice!{(week.EndsToday ? " The week ends today." : "")}",
                        Look.Text with { Size = 44 })
                    {
                        Y = 305,
                    },
                    new Row
                    {
                        Y = 460, Gap = 40,
                        Children = [.. RewardData.ToRewards(content).Select(reward => new RewardView(reward) { Size = new(180, 180) })],
                    },
                    new BuyButton("WeeklyOffer")
                    {
                        Y = 690, ShowsTerms = true, GetTimeLeft = () => week.TimeLeft, GetContent = () => RewardData.ToRewards(content),
                        OnObtained = OnObtained,
                    },
                ],
            },
        ];
    }

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        WeeklyAutoPopup.OnOfferSeen();
        Sounds.I.Play("StartOfferPopup");
        week.CloseWithSeason(this);
    }

    void OnObtained(IReadOnlyList<Reward> rewards)
    {
        Close();
        Rewards.Show([.. rewards]);
    }
}
