global using System.Numerics;
global using Ostrel.Engine.Scenes;
