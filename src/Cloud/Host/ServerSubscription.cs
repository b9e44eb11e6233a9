namespace Trillium.Cloud;

/// <param name="Asked">As the device asked it, in the letters that it sent: whatever stands there takes no more room than they do.</param>
/// <param name="Live">What it may see of that; null while that is nothing.</param>
sealed record Listening(byte[] Asked, LiveQuery? Live);
