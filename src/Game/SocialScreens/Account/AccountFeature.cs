using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Settles the player's progress with their other devices on each visit of home.</summary>
public sealed class AccountFeature : Feature
{
    public override void OnHome(int visit) => Game.Current.Scope.Run(CloudSave.I.Sync(), "Cloud save");
}
