using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Lets a tester choose the invented person who signs in.</summary>
public sealed class SocialPopUpPeople : SocialPopUp
{
    SocialPopUpPeople(IReadOnlyList<string> names)
    {
        Name = "People";
        Children =
        [
            Panel = new Panel("Who Are You?", Look.Berry)
            {
                Y = 900, Size = new(900, 400 + names.Count * 180), OnClose = OnClickClose,
                Children =
                [
                    .. names.Select((name, i) => new PushButton(name, Look.Sky)
                    {
                        Y = 340 + i * 180, Size = new(520, 150),
                        OnClick = () =>
                        {
                            ChosenName = name;
                            OnClickYes();
                        },
                    }),
                ],
            },
        ];
    }

    public string? ChosenName { get; private set; }

    public static void Ask(IReadOnlyList<string> names, Action<string?> callback)
    {
        Game.Current.Scope.Run(Open(), "Choice of a test player");

        IEnumerator<Wait> Open()
        {
            var popUp = SocialPopUpManager.ShowPopUp(new SocialPopUpPeople(names));
            yield return popUp.Closed;
            callback(popUp.ChosenName);
        }
    }
}
