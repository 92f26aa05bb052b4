global using Ostrel.Logic.Core;
global using Ostrel.Logic.Definitions;
global using Ostrel.Logic.Player;
global using Ostrel.Logic.Protocol;
