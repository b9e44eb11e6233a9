namespace Trillium.Kit;

/// <summary>A sound that is computed, not recorded. It can have several names, separated by commas.</summary>
public abstract record Sound(string Names)
{
    public string[] AllNames => Names.Split(", ");

    /// <summary>Computes the samples, which are always the same.</summary>
    public abstract SoundVariants Render();
}
