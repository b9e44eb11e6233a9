using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Popup that first asks for a number of stars. Five lead to the store; with fewer, the player is asked what could be better.</summary>
public sealed class StateFakeRating : PopUp
{
    public const string Id = "StateFakeRating";

    const int MinFeedbackLength = 3, MaxFeedbackLength = 1000;

    readonly Panel panel;
    readonly Box starsBox, feedbackBox;
    readonly PanelAnimal animal;
    readonly StarRow stars;
    readonly InputField feedbackField;

    public StateFakeRating()
    {
        Children =
        [
            Panel = panel = new("Do You Like It Here?")
            {
                Y = 1080, Size = new(900, 860), OnClose = Close, Hero = animal = new(Scenery.Find("blossom")),
                Children =
                [
                    starsBox = new()
                    {
                        Anchor = Anchor.Fill,
                        Children =
                        [
                            new Label("How many stars would you give?", Look.Text with { Size = 46 }) { Y = 310 },
                            stars = new(() => animal!.React(AnimalMood.Triple)) { Y = 445 },
                            new PushButton("SEND", Look.Honey) { Y = 655, Size = new(530, 194), OnClick = ConfirmStars },
                        ],
                    },
                    feedbackBox = new()
                    {
                        Anchor = Anchor.Fill, Active = false,
                        Children =
                        [
                            new Label("What would make it better?", Look.Text with { Size = 46 }) { Y = 285 },
                            feedbackField = new("Write to the gardeners")
                            {
                                Y = 560, Size = new(720, 460), IsMultiline = true, MaxLength = MaxFeedbackLength,
                            },
                            new PushButton("SEND", Look.Honey) { Y = 915, Size = new(530, 194), Icon = "icons/send", OnClick = SendFeedback },
                        ],
                    },
                ],
            },
        ];
    }

    void ConfirmStars()
    {
        if (stars.ChosenCount == 0) Toast.Show("Pick a star first");
        else if (stars.ChosenCount == 5)
        {
            RatingController.RequestReview();
            Close();
        }
        else
        {
            (starsBox.Active, feedbackBox.Active) = (false, true);
            panel.Height = 1120;
            panel.Ribbon.Title = "YOUR FEEDBACK";
            feedbackField.BeginEdit();
        }
    }

    /// <summary>Stays open if the mail could not be opened, so that the text is not lost.</summary>
    void SendFeedback()
    {
        if (feedbackField.Text.Length < MinFeedbackLength) Toast.Show("You need at least \n three characters!");
        else if (!FeedbackMail.OpenDraft(feedbackField.Text)) Toast.Show("No mail program was found");
        else
        {
            RatingController.SetRated();
            Close();
        }
    }
}
