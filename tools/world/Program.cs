using Tovan.Engine;
using Tovan.WorldTool;

// Run it after every change of content/lands/World.land, and of what stands on the land.
WorldFiles.Write(args.Length > 0 ? args[0] : Assets.ContentFolder ?? throw new InvalidOperationException("There is no content folder."));
