using Trillium.Engine;

namespace Trillium.Tests;

public sealed class WindowSizeTests : IDisposable
{
    readonly TemporaryFolder folder = new();

    string FilePath => Path.Combine(folder.Path, "window");

    public void Dispose() => folder.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Size_is_the_same_after_a_restart(bool isMaximized)
    {
        new WindowSize(800, 900, isMaximized).Write(FilePath);
        Assert.Equal(new WindowSize(800, 900, isMaximized), WindowSize.Read(FilePath));
    }

    [Theory]
    [InlineData("")]
    [InlineData("800")]
    [InlineData("0 900")]
    [InlineData("800 9x0 maximized")]
    public void Damaged_file_counts_as_a_first_start(string content)
    {
        File.WriteAllText(FilePath, content);
        Assert.Null(WindowSize.Read(FilePath));
    }
}
