using Trillium.Kit;

namespace Trillium.App;

/// <summary>Shows the address of a page that could not be opened, long enough for the player to write it down.</summary>
public static class NoBrowserNotice
{
    public static void Show(string address) => Toast.Show($"No browser was found.\n{address}", stayTime: 8);
}
