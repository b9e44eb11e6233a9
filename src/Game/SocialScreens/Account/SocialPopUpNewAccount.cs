using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Offers a new account to a player who signs in with another identity than the one linked to the current account.</summary>
public sealed class SocialPopUpNewAccount : SocialPopUp
{
    public SocialPopUpNewAccount(AccountChange change)
    {
        Name = "NewAccount";
        Children =
        [
            Panel = new Panel("New Account", Look.Sky)
            {
                Y = 900, Size = new(900, 960), OnClose = OnClickClose,
                Children =
                [
                    new Label("This garden is already linked to somebody else. Start a new account with a copy of it?", Look.Text with { Size = 44 })
                    {
                        Y = 430, Size = new(700, 320), Wraps = true,
                    },
                    new Label(change.Warning, Look.Text with { Size = 36, Top = Look.Petal.Deep })
                    {
                        Y = 606, Size = new(700, 54), ShrinksToFit = true, IsPlainText = true,
                    },
                    new PushButton("START", Look.Honey) { Y = 740, Size = new(480, 166), OnClick = OnClickYes },
                ],
            },
        ];
    }
}
