using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Settles the player's progress with their other devices on each visit of home, and once home rests after something was gained or
/// spent there.</summary>
public sealed class AccountFeature : Feature
{
    public AccountFeature()
    {
        CloudSave.Begin();
        Bookings.I.Booked += _ => Settle();
        Checkout.I.Answered += (_, purchase) =>
        {
            if (purchase == Purchase.Obtained) Settle();
        };
        SocialListener.I.OnLoggedIn += success =>
        {
            if (success) Settle();
        };
    }

    public override IEnumerable<HomeStep> Steps => [new(HomeMoment.OtherDevice, CloudSave.I.CatchUp)];

    public override void OnHome(int visit) => Game.Current.Scope.Run(CloudSave.I.Sync(), "Cloud save");

    static void Settle() => Game.Current.Scope.Run(CloudSave.I.Settle(), "Cloud save");
}
