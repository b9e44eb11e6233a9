namespace Trillium.Cloud;

/// <param name="Asked">As the device asked it.</param>
/// <param name="Live">What it may see of that; null while that is nothing.</param>
sealed record Listening(Query Asked, LiveQuery? Live);
