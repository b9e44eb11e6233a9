using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Plays habits for two months each, and checks that no player misses a daily reward, a feast or the gifts of the Mission Pass.</summary>
static class HabitCheck
{
    const int Days = 60;

    /// <summary>Prints a line for each habit. Returns whether all are right.</summary>
    /// <param name="seed">Chooses the first habit.</param>
    public static bool Run(int seed, int habitCount)
    {
        var firstIndex = new Random(seed).Next(Habit.All.Length);
        var faultCount = 0;
        Parallel.For(firstIndex, firstIndex + habitCount, index =>
        {
            var habit = Habit.All[index % Habit.All.Length];
            List<string> errors = [];
            using var logCapture = Log.Capture(errors.Add, LogLevel.Error);
            using var player = new HabitPlayer(habit);
            SafeCall.Try("The simulation", () => player.Play(Days));
            var isCorrect = errors.Count == 0 && !player.Report.HasFaults;
            if (!isCorrect) Interlocked.Increment(ref faultCount);
            Console.WriteLine($"{(isCorrect ? "ok" : "WRONG"),-5}  {habit.Name,-30}  {player.Report}  {errors.FirstOrDefault()}".TrimEnd());
        });
        return faultCount == 0;
    }
}
