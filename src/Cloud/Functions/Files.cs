using System.Text.RegularExpressions;

namespace Trillium.Cloud;

/// <summary>Larger things, handed out piece by piece so that no message grows with them.</summary>
static partial class Files
{
    const int Piece = 200_000;

    public static object? Read(Caller caller, Fields request)
    {
        var name = request.Text("name");
        if (caller.Settings.Files is not { } folder || !Name().IsMatch(name)) throw new Refusal("There is no such file");
        folder = Path.GetFullPath(folder) + Path.DirectorySeparatorChar;
        var path = Path.GetFullPath(Path.Combine(folder, name));
        if (!path.StartsWith(folder, StringComparison.Ordinal) || !File.Exists(path)) throw new Refusal("There is no such file");
        using var file = File.OpenRead(path);
        file.Position = Math.Clamp(request.Whole("from"), 0, file.Length);
        var piece = new byte[Math.Min(Piece, file.Length - file.Position)];
        file.ReadExactly(piece);
        return new Fields { ["size"] = file.Length, ["piece"] = Convert.ToBase64String(piece) };
    }

    [GeneratedRegex(@"\A[A-Za-z0-9._-]+(/[A-Za-z0-9._-]+)*\z")]
    private static partial Regex Name();
}
