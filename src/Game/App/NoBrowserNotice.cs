using Trillium.Kit;

namespace Trillium.App;

/// <summary>Shows the address of a page that could not be opened.</summary>
public static class NoBrowserNotice
{
    public static void Show(string address) => Toast.Show($"No browser was found.\n{address}", stayTime: 8);
}
