using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>For whoever takes the mission pass along to a home of their own.</summary>
static class MissionPassInstaller
{
    /// <summary>Whether its button stands there already.</summary>
    public static bool IsSpawnedButtonMissionPass(Node home) =>
        Features.I.All.OfType<MissionPassGameEvent>().Any(pass => home.FindAll<SideButton>().Any(button => button.Name == pass.Info.Name));
}
