global using System.Numerics;
global using Ostrel.Engine;
global using Ostrel.Engine.Graphics;
global using Ostrel.Engine.Scenes;
global using Ostrel.Frame.Core;
global using Ostrel.Logic.Core;
