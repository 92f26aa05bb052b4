/*
 * Times how long a clan chat takes to show a number of messages, and then one message more. Run
 * opens a fresh chat for each round, and the local Measure hands it a list and draws one frame in
 * the shared window. The first call on a chat gives the opening time and the second the cost of a
 * small change, so their order matters.
 */
using System.Diagnostics;
using System.Text.Json;
using Ostrel.Engine;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Game.Ui.Clans.Chat;
using Ostrel.Logic.Protocol;
using Ostrel.Tools.Gallery;

namespace Ostrel.Bench;

/// <summary>A clan's chat in a real window: 5,000 messages must open within 100 ms. Needs a screen and a quiet machine.</summary>
internal static class ChatFrames
{
    private const int Rounds = 5;

    public static void Run()
    {
        var log = new Silence();
        using var gallery = new Gallery(ContentFolder.OfProgram, log);
        using var window = new NativeWindow(new Stage(log), "bench", NativeWindow.UsualSize) { IsPaced = false };
        Console.WriteLine("messages  opening  one more");
        foreach (var count in (int[])[20, 5000])
        {
            for (var round = 0; round < Rounds; round++)
            {
                var chat = gallery.Open(window.Stage, "Prefabs/Ui/Components/Clans/ClanChat").Get<ChatController>()!;
                // Draws the chat once before it gets messages, which keeps this first frame out of
                // the opening time.
                window.Frame();
                Console.WriteLine($"{count,8}  {Measure(chat, count),4:0.0} ms  {Measure(chat, count + 1),4:0.0} ms");
            }
        }

        double Measure(ChatController chat, int count)
        {
            // ToList builds the messages before the clock starts; a lazy sequence would be timed
            // as well.
            var messages = Enumerable.Range(1, count).Select(Say).ToList();
            var start = Stopwatch.GetTimestamp();
            chat.SyncWithMessages(messages);
            window.Frame();
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
    }

    private static ClanChatMessage Say(int index) => new()
    {
        Index = index,
        Created = default,
        Type = ClanChatMessage.PlainText,
        SenderKey = $"{index % 30}",
        Name = $"Friend {index % 30}",
        Payload = JsonSerializer.SerializeToElement(new { text = string.Join(' ', Enumerable.Repeat("word", 1 + index % 40)) }),
    };
}
