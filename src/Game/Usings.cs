global using System.Numerics;
global using Stonewake.Engine.Assets;
global using Stonewake.Engine.Objects;
global using Stonewake.Engine.Platform;
global using Stonewake.Engine.Scenes;
global using Stonewake.Engine.Time;
global using Stonewake.Game.Core;
global using Stonewake.Game.Battle.Ingredients;
