using Trillium.App;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

static class SocialRoom
{
    public static void Register() => DeveloperPanel.I?.Add("Cloud", () => LoginManager.CurrentUser?.Id ?? "signed out", [("OPEN", Open)]);

    static void Open()
    {
        DeveloperPanel.I!.Toggle();
        StateManager.I.Open(new SocialUIDemo());
    }
}
