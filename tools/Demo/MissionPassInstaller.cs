using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>Finds the button of the mission pass. Installs nothing, despite its name.</summary>
static class MissionPassInstaller
{
    /// <summary>Whether the home screen has the button of the mission pass.</summary>
    public static bool IsSpawnedButtonMissionPass(Node home) =>
        Features.I.All.OfType<MissionPassGameEvent>().Any(pass => home.FindAll<SideButton>().Any(button => button.Name == pass.Info.Name));
}
