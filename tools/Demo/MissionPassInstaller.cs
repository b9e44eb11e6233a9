using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>Finds the button of the mission pass. It does not install anything, because the home screen itself shows the buttons of all
/// features.</summary>
static class MissionPassInstaller
{
    /// <summary>Whether the home screen has the button of the mission pass.</summary>
    public static bool IsSpawnedButtonMissionPass(Node home) =>
        Features.I.All.OfType<MissionPassGameEvent>().Any(pass => home.FindAll<SideButton>().Any(button => button.Name == pass.Info.Name));
}
