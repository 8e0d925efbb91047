using Tovan.LocalServer;
using Tovan.Vantorra.App;
using Tovan.Vantorra.Patch;

// Few words, and in this order: what is named here is loaded before an update could bring another one.
return CodeUpdate.Run(args, Environment.GetEnvironmentVariable(Visit.CodeVariable))
    ?? (args is [Visit.ForGames, _] ? ServersProgram.Run(args) : Game.Run(args));
