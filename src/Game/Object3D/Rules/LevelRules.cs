using System.Text.Json;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Object3D;

/// <summary>The rules of a JSON document such as <c>levels/DefaultLevelData.json</c>.</summary>
sealed class LevelRules
{
    public CustomLevel? Levels { get; private set; }
    public CustomExtraObject? ExtraObjects { get; private set; }

    /// <summary>Keeps what was read before an error.</summary>
    public static LevelRules Read(string text, string name)
    {
        var rules = new LevelRules();
        if (string.IsNullOrWhiteSpace(text)) return rules;
        try
        {
            using var document = JsonDocument.Parse(text, ConfigLoader.Lenient);
            foreach (var member in document.RootElement.EnumerateObject())
            {
                if (member.Name == CustomLevel.Root) rules.Levels = CustomLevel.CreateCustomLevelFromJson(member.Name, member.Value);
                if (member.Name == CustomExtraObject.Root)
                    rules.ExtraObjects = CustomExtraObject.CreateCustomExtraObjectFromJson(member.Name, member.Value);
            }
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or FormatException or OverflowException)
        {
            Log.Warn($"{name} is invalid and was only read in part: {error.Message}");
        }
        return rules;
    }
}
