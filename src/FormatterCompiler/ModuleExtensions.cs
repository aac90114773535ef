using System.Reflection.Emit;

namespace Corvel.FormatterCompiler;

static class ModuleExtensions
{
    extension(ModuleBuilder module)
    {
        /// <summary>The file's name without its ending holds all types of the module.</summary>
        public string Namespace => Path.GetFileNameWithoutExtension(module.ScopeName);
    }
}
