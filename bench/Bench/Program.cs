using System.Reflection;
using BenchmarkDotNet.Running;
using Ostrel.Bench;
using Ostrel.Bench.Live;

// Frames in a window are measured one by one, not in the loops of the other benchmarks.
if (args is ["frames"]) BattleFrames.Run();
else if (args is ["pictures", .. var names]) PictureTimes.Run(names);
else if (args is ["starts", .. var program]) StartTimes.Run(program.FirstOrDefault());
else if (args is ["rankings"]) RankingFrames.Run();
else if (args is ["chat"]) ChatFrames.Run();
else if (args is ["shop"]) ShopFrames.Run();
else if (args is ["reports"]) ReportFrames.Run();
else if (args is ["live"]) LiveBattles.Run();
else if (args is ["live-load"]) await LiveLoad.Run();
else if (args is ["sounds", .. var wav]) CrowdedMinute.Run(wav.FirstOrDefault());
else if (args is ["crowds", .. var server]) await Crowds.Run(server.FirstOrDefault());
else if (args is ["long-batches", .. var file]) await LongBatches.Run(file.FirstOrDefault());
else BenchmarkSwitcher.FromAssembly(Assembly.GetExecutingAssembly()).Run(args);
