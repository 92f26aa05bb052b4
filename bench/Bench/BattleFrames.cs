using System.Diagnostics;
using Ostrel.Engine;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Field;
using Ostrel.Tools;

namespace Ostrel.Bench;

/// <summary>
/// The time that frames of a crowded battle take in a real window of 1280×720: 60 units, display and effects, while the
/// camera flies along the lane. Half of them must be done within 16.7 ms and 99 of 100 within 25 ms, also when the
/// processor draws. Needs a screen and a quiet machine.
/// </summary>
internal static class BattleFrames
{
    private const int Units = 60;
    private const int Frames = 1200;
    private const float FlightSeconds = 20;

    public static void Run()
    {
        using var trial = new BattleTrial(ContentFolder.OfProgram, "l01_t01_pve10", crowd: Units);
        trial.PlayTo(20);
        trial.Window.IsPaced = false;

        // The first flight makes the pictures in all their sizes.
        Fly(trial);
        var bytes = GC.GetTotalAllocatedBytes();
        var work = Environment.CpuUsage.TotalTime;
        var times = Fly(trial);
        bytes = GC.GetTotalAllocatedBytes() - bytes;
        work = Environment.CpuUsage.TotalTime - work;
        Array.Sort(times);
        Console.WriteLine($"""
            {trial.Session.BattleVisual.Manager.VisualEntities.Count} figures, {Frames} frames
            median   {times[Frames / 2]:0.0} ms
            99 %     {times[Frames * 99 / 100]:0.0} ms
            slowest  {times[^1]:0.0} ms
            {work.TotalMilliseconds / Frames:0.0} ms of all processors together
            {trial.Session.Stage.Painter.Batch.Runs} draw calls, {bytes / Frames} bytes allocated a frame
            """);
    }

    private static double[] Fly(BattleTrial trial)
    {
        var field = trial.Session.BattleVisual.Context.BattleEnv;
        field.RunBenchmark(field.Object.InChildren<EnvFlyThrough>()!, FlightSeconds);
        var times = new double[Frames];
        for (var i = 0; i < Frames; i++)
        {
            var start = Stopwatch.GetTimestamp();
            trial.Window.Frame();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        return times;
    }
}
