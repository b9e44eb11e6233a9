using Trillium.Kit;

namespace Trillium.App;

/// <summary>Tells the player which page could not be opened, long enough to write its address down.</summary>
public static class NoBrowserNotice
{
    public static void Show(string address) => Toast.Show($"No browser was found.\n{address}", stayTime: 8);
}
