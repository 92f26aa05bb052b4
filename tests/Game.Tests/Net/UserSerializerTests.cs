/*
 * Checks what UserSerializer keeps on the device, with a MemorySaver in place of real storage.
 * xUnit builds a new instance for each test, so each begins with an empty store. The tests write
 * through the serializer and read back through it, and reach into the same saver directly to plant
 * or look for raw values.
 */
using Ostrel.Frame.Net;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Tests.Net;

public sealed class UserSerializerTests
{
    private readonly MemorySaver saver = new();
    private readonly UserSerializer serializer;

    public UserSerializerTests() => serializer = new UserSerializer(saver);

    [Fact]
    public void A_stored_text_that_is_no_batch_is_not_sent_again()
    {
        saver.Save("lastBatch", """{"$type":"System.IO.FileInfo","requestId":3}""");
        Assert.Null(serializer.ReadLastRequest());

        var text = new RequestBatch("u", "s", 3, null, [new RefreshRequest { Id = 1 }]).ToJson();
        serializer.SaveLastRequest(text);
        // The 3 comes from the third argument of the batch, not from the request inside it, whose
        // Id is 1.
        Assert.Equal((text, 3), serializer.ReadLastRequest());
    }

    [Fact]
    public void The_copy_of_the_profile_is_read_by_the_version_that_wrote_it()
    {
        Assert.Null(serializer.LoadFromDeviceStore());
        serializer.SaveToDeviceStore(new UserProfile
        {
            Name = "Wick",
            Customization = { BodyId = "OstrelMale" },
            Cards = { OwnedCards = { ["A"] = new CardInfo { Id = "A", DefinitionId = "A", Level = 3 } }, Teams = [new() { [1] = "A" }] },
            Inbox = new UserInbox { Messages = { [4] = new DefaultTextMessage { Id = 4, Text = "Hi" } } },
        });

        var profile = serializer.LoadFromDeviceStore()!;
        Assert.Equal(("Wick", 3, "A", "Hi"), (profile.Name, profile.Cards.OwnedCards["A"].Level, profile.Cards.Teams[0][1], ((DefaultTextMessage)profile.Inbox!.Messages[4]).Text));

        // With another version beside it the copy reads as null, and that read also removes the
        // "user" key.
        saver.Save("userVersion", 2);
        Assert.Null(serializer.LoadFromDeviceStore());
        Assert.False(saver.HasKey("user"));
    }

    [Fact]
    public void A_forgotten_player_leaves_the_session_key_and_the_world()
    {
        serializer.SaveUserKey("u1");
        serializer.SaveSessionKey("s1");
        serializer.SaveWorldVersion("5");
        serializer.SaveLastResponseId(9);

        serializer.Clean();

        // Clean resets the user key to NewUserKey and the response id from 9 to 0.
        Assert.Equal((RequestBatch.NewUserKey, "s1", "5", 0), (serializer.ReadUserKey(), serializer.ReadSessionKey(), serializer.ReadWorldVersion(), serializer.ReadLastResponseId()));
    }
}
