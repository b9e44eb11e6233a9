using Trillium.Kit;

namespace Trillium.App;

/// <summary>Shows the address of a page that could not be opened, low on the screen to leave the popup readable.</summary>
public static class NoBrowserNotice
{
    public static void Show(string address) => Toast.Show($"No browser was found\n{address}", y: 1800, stayTime: 8);
}
