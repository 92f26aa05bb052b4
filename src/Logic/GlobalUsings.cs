global using Ostrel.Logic.Battle.Engine;
global using Ostrel.Logic.Battle.Engine.Components;
global using Ostrel.Logic.Battle.Engine.Ecs;
global using Ostrel.Logic.Core;
global using Ostrel.Logic.Definitions;
global using Ostrel.Logic.Player;
