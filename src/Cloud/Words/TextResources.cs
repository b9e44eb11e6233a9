namespace Trillium.Cloud;

/// <summary>Reads embedded lists with one entry per line and tabs between its fields.</summary>
static class TextResources
{
    public static List<string[]> Read(string name)
    {
        using var reader = new StreamReader(typeof(TextResources).Assembly.GetManifestResourceStream(name)!);
        var entries = new List<string[]>();
        while (reader.ReadLine() is { } line)
            if (line.Length > 0) entries.Add(line.Split('\t'));
        return entries;
    }
}
