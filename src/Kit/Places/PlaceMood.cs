namespace Trillium.Kit;

/// <summary>What a place's animal has a feeling about.</summary>
public enum PlaceMood
{
    Triple,
    Won,
    Lost,
}
