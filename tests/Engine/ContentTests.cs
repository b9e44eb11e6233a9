using Trillium.Engine;

namespace Trillium.Tests;

public sealed class ContentTests
{
    [Fact]
    public void Files_are_found_after_the_folder_was_moved()
    {
        using var parent = new TemporaryFolder();
        Directory.CreateDirectory(parent.GetPath("assets"));
        File.WriteAllText(parent.GetPath("assets/text"), "");
        var folder = Content.KeepOpen(parent.GetPath("assets"));
        Directory.Move(parent.GetPath("assets"), parent.GetPath("moved"));
        Assert.True(File.Exists(Path.Combine(folder, "text")));
    }
}
