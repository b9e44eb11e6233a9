using System.Text.Json;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Object3D;

/// <summary>A document of rules for levels with pieces, as <c>levels/DefaultLevelData.json</c> shows.</summary>
sealed class LevelRules
{
    public CustomLevel? Levels { get; private set; }
    public CustomExtraObject? ExtraObjects { get; private set; }

    /// <summary>What was read before a fault holds all the same.</summary>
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
            Log.Warn($"{name} is left out from where it makes no sense: {error.Message}");
        }
        return rules;
    }
}
