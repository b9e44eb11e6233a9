using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Sells an hour in which every ladybird counts twice, with some help beside it.</summary>
public sealed class OfferPopup : PopUp
{
    static readonly RewardData[] content = [new("DCOt", 60), new("C", 100), new("M", 1)];

    public OfferPopup()
    {
        Name = "WeeklyChallengeOffer";
        Children =
        [
            new Rays { Y = 700 },
            Panel = new Panel("Ladybird Offer", Look.Berry)
            {
                Y = 940, Size = new(900, 1230), OnClose = Close,
                Children =
                [
                    new Image("weekly/double") { Y = 420, Size = new(340, 340), Children = [new Wobble { Strength = 0.25f }] },
                    new Label("For an hour every ladybird\ncounts twice!", Look.Text with { Size = 44 }) { Y = 655 },
                    new Row
                    {
                        Y = 810, Gap = 40,
                        Children = [.. RewardData.Read(content).Select(reward => new RewardView(reward) { Size = new(180, 180) })],
                    },
                    new BuyButton("WeeklyOffer", Look.Leaf) { Y = 1050, Content = () => RewardData.Read(content), Obtained = Thank },
                ],
            },
        ];
    }

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        Sounds.I.Play("StartOfferPopup");
    }

    void Thank(IReadOnlyList<Reward> pack)
    {
        Close();
        Rewards.Show([.. pack]);
    }
}
