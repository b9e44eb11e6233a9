namespace Trillium.Kit;

/// <summary>A note to play, with times in seconds. Its pitch slides from key <paramref name="From"/> to key <paramref name="To"/> if they differ,
/// numbered as in <see cref="Tuning"/>. <paramref name="Take"/> varies the sound, so that repeated notes are not all alike.</summary>
readonly record struct Note(double Start, double Length, double From, double To, double Level, int Take = 0);
