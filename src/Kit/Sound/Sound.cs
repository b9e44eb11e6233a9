namespace Trillium.Kit;

/// <summary>A sound that is written down instead of recorded. Several names, separated by commas, may stand for the same one.</summary>
public abstract record Sound(string Names)
{
    public string[] AllNames => Names.Split(", ");

    /// <summary>Works the sound out: always the same samples.</summary>
    public abstract SoundVariants Render();
}
