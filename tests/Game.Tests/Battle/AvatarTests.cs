/*
 * Checks what an avatar wears, which face stands for whom, and that the wardrobe has all gear.
 * Clothes are tested as plain data: Resolve turns a text of options into a dictionary and asks
 * AvatarLook. Faces are tested on a real Image of the TestUi, which xUnit creates anew for each
 * case, and are told apart by the names of their sprites.
 */
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Tests.Ui;

namespace Ostrel.Game.Tests.Battle;

/// <summary>
/// Classes of one collection do not run side by side, which matters because Root.Instance is common
/// to them.
/// </summary>
[Collection(TestGame.Collection)]
public sealed class AvatarTests : IDisposable
{
    private readonly TestUi ui = new();

    public void Dispose() => ui.Dispose();

    /// <summary>
    /// A part with nothing after its equals sign is left bare. An unknown hat is dropped, options
    /// with f_ do not touch the male body, and OrcBoss3 has no parts to dress at all.
    /// </summary>
    [Theory]
    [InlineData("OstrelMale", false, "", "hair=player_hair beard= hat= tshirt=blue_tshirt tshirt_logo= shorts=green_shorts")]
    [InlineData("OstrelMale", true, "", "hair=enemy_hair beard=enemy_beard hat= tshirt=enemy_tshirt tshirt_logo= shorts=green_shorts")]
    [InlineData("OstrelMale", false, "hair=curly_hair hat=no_such_hat f_hat=f_flower_hat", "hair=curly_hair beard= hat= tshirt=blue_tshirt tshirt_logo= shorts=green_shorts")]
    [InlineData("OstrelFemale", true, "f_hat=straw_hat", "f_hair=f_player_hair f_hat=straw_hat f_tshirt=f_player_tshirt f_skirt=f_player_skirt")]
    [InlineData("OrcBoss3", false, "hair=curly_hair", "")]
    public void Who_has_not_chosen_wears_the_clothes_of_the_body(string body, bool enemy, string options, string worn) =>
        Assert.Equal(worn, string.Join(' ', Resolve(body, enemy, options).Parts.Select(static part => $"{part.Key}={part.Value}")));

    /// <summary>
    /// Each row checks one entry of Values. The skin colour counts only under the key of the body
    /// in question: f_skin_color turns the female skin to "tan" and leaves the male one as it is.
    /// </summary>
    [Theory]
    [InlineData("OstrelMale", "hat=crown_hat", "hair", "hair-tuft")]
    [InlineData("OstrelMale", "hat=wizard_hat", "hair", "hair-under")]
    [InlineData("OstrelFemale", "f_hat=wizard_hat", "hairBack", "hair-tail")]
    [InlineData("OstrelFemale", "", "hairBack", "hair-tail")]
    [InlineData("OstrelMale", "tshirt=naked skin_color=honey", "tshirtTone", "tan")]
    [InlineData("OstrelMale", "f_skin_color=honey", "skin", "skin")]
    [InlineData("OstrelFemale", "f_skin_color=honey", "skin", "tan")]
    public void Hats_press_hair_flat_and_bare_skin_has_its_colour(string body, string options, string value, string expected) =>
        Assert.Equal(expected, Resolve(body, enemy: false, options).Values[value]);

    [Fact]
    public void Players_and_bosses_are_known_by_their_faces()
    {
        var image = new SceneObject(ui.Stage, "face", isRect: true).Add<Image>();
        string?[] faces =
        [
            FaceOf("", isPlayer: true), FaceOf("", isPlayer: false), FaceOf("OstrelFemale", isPlayer: false), FaceOf("OrcBoss3", isPlayer: false),
            FaceOf("", isPlayer: false, "cook_hat"), FaceOf("", isPlayer: false, "straw_hat"),
        ];
        // Distinct faces alone would let one null pass.
        Assert.All(faces, Assert.NotNull);
        Assert.Distinct(faces);

        string? FaceOf(string body, bool isPlayer, string hat = "")
        {
            // All calls share one image, so without this a face that fails to come would be
            // reported as the one before.
            image.Sprite = null;
            CustomOstrelIcon.ShowFace(image, new CustomizationConfig { BodyId = body, SpriteOptions = { ["hat"] = hat } }, isPlayer);
            // A face may arrive some frames after ShowFace, so the stage runs on before its name
            // is read.
            ui.Driver.Wait(0.2f);
            return image.Sprite?.Name;
        }
    }

    [Theory]
    [InlineData(null)]
    [InlineData("OstrelMale/proud/moon")]
    public void Others_see_a_player_as_he_sees_himself(string? photo)
    {
        var image = new SceneObject(ui.Stage, "face", isRect: true).Add<Image>();
        var look = new CustomizationConfig { BodyId = "OstrelMale", ProfilePhotoUrl = photo };
        Root.Instance.GameOptions.SetFacebookPhoto(true);
        CustomOstrelIcon.ShowFace(image, look, isPlayer: true);
        var own = image.Sprite!.Name;
        // The same image is used again and isPlayer alone differs, so a different name can come
        // only from that.
        CustomOstrelIcon.ShowFace(image, look, isPlayer: false);
        Assert.Equal(own, image.Sprite!.Name);
    }

    [Fact]
    public void Nobody_gets_the_face_of_whoever_stood_there_before()
    {
        var image = new SceneObject(ui.Stage, "face", isRect: true).Add<Image>();
        Show("OrcBoss3");
        // Follows at once, so that a late face of the first call would land on the second one.
        Show("OstrelFemale");
        ui.Driver.Wait(0.2f);
        var own = image.Sprite!.Name;
        Assert.DoesNotContain("OrcBoss3", own);
        Show("OrcBoss3");
        ui.Driver.Wait(0.2f);
        // Even a body nobody knows must get some picture that is switched on, and not keep the
        // last one.
        Show("NobodyKnown");
        ui.Driver.Wait(0.2f);
        Assert.Equal((false, true), (image.Sprite!.Name.Contains("OrcBoss3", StringComparison.Ordinal), image.Enabled));

        void Show(string body) => CustomOstrelIcon.ShowFace(image, new CustomizationConfig { BodyId = body }, isPlayer: false);
    }

    [Fact]
    public void All_gear_can_be_worn()
    {
        var wardrobe = Wardrobe.Shared;
        Assert.All(TestPlayer.World.OstrelGear.Where(static gear => gear.Type != OstrelGearDefinition.Body), gear => Assert.NotNull(wardrobe.Find(gear.ID)));
        // If two customs had the same name, DistinctBy would count fewer.
        Assert.Equal(wardrobe.Customs.Count, wardrobe.Customs.DistinctBy(static custom => custom.Name).Count());
    }

    /// <summary>
    /// Options are written "key=value key=value". One without an equals sign or a key given twice
    /// makes this throw; an empty text gives no options.
    /// </summary>
    private static AvatarLook Resolve(string body, bool enemy, string options) => AvatarLook.Resolve(
        body,
        options.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static option => option.Split('=')).ToDictionary(static option => option[0], static option => option[1]),
        enemy,
        Wardrobe.Shared);
}
