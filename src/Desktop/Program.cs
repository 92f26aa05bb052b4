using Ostrel.Engine;
using Ostrel.Game.Gallery;
using Raylib_cs;

if (Array.IndexOf(args, "--gallery") is >= 0 and var gallery)
{
    return Gallery.Run(ContentFolder.BesideProgram, args[(gallery + 1)..]);
}

Raylib.SetConfigFlags(ConfigFlags.ResizableWindow);
Raylib.InitWindow(1280, 720, "Ostrel");
Raylib.SetTargetFPS(60);
while (!Raylib.WindowShouldClose())
{
    Raylib.BeginDrawing();
    Raylib.ClearBackground(new Color(46, 26, 82));
    Raylib.EndDrawing();
}

Raylib.CloseWindow();
return 0;
