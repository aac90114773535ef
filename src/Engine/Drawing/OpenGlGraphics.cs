using Silk.NET.OpenGL;

namespace Corvel.Engine;

/// <summary>OpenGL 3.3.</summary>
public sealed unsafe class OpenGlGraphics : IGraphics
{
    sealed class Program(uint id)
    {
        public readonly uint Id = id;
        public int Axes, Origin;
        public int[] Values = [];
        public Lens Lens;
        public Material? Last;
        public uint LastVersion;
    }

    const string VertexCode = """
        #version 330 core
        layout(location = 0) in vec2 position;
        layout(location = 1) in vec2 uv;
        layout(location = 2) in vec4 color;
        uniform vec4 axes;
        uniform vec2 origin;
        out vec2 v_uv;
        out vec4 v_color;
        #ifdef SPECIAL
        out vec2 v_world;
        out vec2 v_place;
        #endif
        void main() {
            v_uv = uv;
            v_color = color;
        #ifdef SPECIAL
            v_world = position;
            v_place = vec2(gl_VertexID & 1, gl_VertexID >> 1 & 1);
        #endif
            gl_Position = vec4(position.x * axes.xy + position.y * axes.zw + origin, 0.0, 1.0);
        }
        """;

    readonly GL gl;
    readonly Dictionary<int, Program> programs = [];
    readonly uint quads, corners;
    readonly uint white;
    readonly uint clear;
    uint boundTarget, boundTexture;
    Program? used;
    (int, int) blend = (-1, -1);

    public OpenGlGraphics(Func<string, nint> address)
    {
        gl = GL.GetApi(address);
        var indices = new ushort[Batch.Capacity * 6];
        for (int i = 0; i < indices.Length; i++) indices[i] = (ushort)(i / 6 * 4 + "031230"[i % 6] - '0');
        gl.BindVertexArray(gl.GenVertexArray());
        quads = gl.GenBuffer();
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, quads);
        gl.BufferData<ushort>(BufferTargetARB.ElementArrayBuffer, indices, BufferUsageARB.StaticDraw);
        corners = gl.GenBuffer();
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, corners);
        for (uint i = 0; i < 3; i++) gl.EnableVertexAttribArray(i);
        gl.VertexAttribPointer(0, 2, VertexAttribPointerType.Float, false, (uint)sizeof(Vertex), (void*)0);
        gl.VertexAttribPointer(1, 2, VertexAttribPointerType.Float, false, (uint)sizeof(Vertex), (void*)8);
        gl.VertexAttribPointer(2, 4, VertexAttribPointerType.UnsignedByte, true, (uint)sizeof(Vertex), (void*)16);
        gl.Enable(EnableCap.Blend);
        gl.Disable(EnableCap.DepthTest);
        uint one = 0xFFFFFFFF, none = 0;
        white = CreateTexture(1, 1, &one, false, false);
        clear = CreateTexture(1, 1, &none, false, false);
    }

    public bool IsReal => true;
    public string Description => $"{gl.GetStringS(StringName.Renderer)}, OpenGL {gl.GetStringS(StringName.Version)}";

    public uint CreateTexture(int width, int height, void* pixels, bool mips, bool repeat)
    {
        uint id = gl.GenTexture();
        gl.ActiveTexture(TextureUnit.Texture0);
        gl.BindTexture(TextureTarget.Texture2D, boundTexture = id);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)width, (uint)height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)(mips ? GLEnum.LinearMipmapNearest : GLEnum.Linear));
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)GLEnum.Linear);
        int wrap = (int)(repeat ? GLEnum.Repeat : GLEnum.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, wrap);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, wrap);
        if (mips) gl.GenerateMipmap(TextureTarget.Texture2D);
        return id;
    }

    public void UpdateTexture(uint texture, int x, int y, int width, int height, void* pixels, bool mips)
    {
        gl.ActiveTexture(TextureUnit.Texture0);
        gl.BindTexture(TextureTarget.Texture2D, boundTexture = texture);
        gl.TexSubImage2D(TextureTarget.Texture2D, 0, x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
        if (mips) gl.GenerateMipmap(TextureTarget.Texture2D);
    }

    public void DeleteTexture(uint texture)
    {
        if (boundTexture == texture) boundTexture = 0;
        gl.DeleteTexture(texture);
    }

    public uint CreateTarget(uint texture)
    {
        uint id = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, id);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, texture, 0);
        gl.ClearColor(0, 0, 0, 0);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, boundTarget);
        return id;
    }

    public void DeleteTarget(uint target)
    {
        if (boundTarget == target) Bind(0);
        gl.DeleteFramebuffer(target);
    }

    public void Bind(uint target)
    {
        if (boundTarget == target) return;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, boundTarget = target);
    }

    public void Clear(AreaInt pixels, Color color)
    {
        gl.ClearColor(color.R, color.G, color.B, color.A);
        if (pixels.Width > 0)
        {
            gl.Enable(EnableCap.ScissorTest);
            gl.Scissor(pixels.X, pixels.Y, (uint)pixels.Width, (uint)pixels.Height);
        }
        gl.Clear(ClearBufferMask.ColorBufferBit);
        if (pixels.Width > 0) gl.Disable(EnableCap.ScissorTest);
    }

    public void Draw(Vertex* vertices, int count, ReadOnlySpan<Run> runs, in Lens view)
    {
        gl.Viewport(view.Pixels.X, view.Pixels.Y, (uint)view.Pixels.Width, (uint)view.Pixels.Height);
        gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(count * 4 * sizeof(Vertex)), vertices, BufferUsageARB.StreamDraw); // a new store each time: no stall
        foreach (ref readonly var run in runs)
        {
            Use(run.Material, in view);
            gl.DrawElementsBaseVertex(PrimitiveType.Triangles, (uint)run.Count * 6, DrawElementsType.UnsignedShort, null, run.First * 4);
        }
    }

    void Use(Material material, in Lens view)
    {
        var shader = material.Shader;
        bool tinted = material.IsTinted || shader.HasThreeColors && shader.Name.EndsWith("Grayscale") && material.HasKeyword("USE_GRAYSCALE_COLORING");
        int key = shader.Number * 2 + (tinted || shader.HasThreeColors && !shader.Name.EndsWith("Grayscale") ? 1 : 0);
        if (!programs.TryGetValue(key, out var program)) programs[key] = program = Compile(shader, (key & 1) == 1);
        if (!ReferenceEquals(used, program)) gl.UseProgram((used = program).Id);
        if (program.Lens != view)
        {
            program.Lens = view;
            gl.Uniform4(program.Axes, view.XX, view.XY, view.YX, view.YY);
            gl.Uniform2(program.Origin, view.X, view.Y);
        }
        uint main = material.MainTexture is { } t ? t.Handle : white;
        if (main != boundTexture)
        {
            gl.ActiveTexture(TextureUnit.Texture0);
            gl.BindTexture(TextureTarget.Texture2D, boundTexture = main);
        }
        if (blend != (material.SrcBlend, material.DstBlend))
        {
            blend = (material.SrcBlend, material.DstBlend);
            gl.BlendFunc(Factor(blend.Item1), Factor(blend.Item2));
        }
        if (shader.Properties.Length > 0) SetValues(program, shader, material);
    }

    static BlendingFactor Factor(int factor) => (BlendFactor)factor switch
    {
        BlendFactor.Zero => BlendingFactor.Zero,
        BlendFactor.DstColor => BlendingFactor.DstColor,
        BlendFactor.SrcColor => BlendingFactor.SrcColor,
        BlendFactor.OneMinusDstColor => BlendingFactor.OneMinusDstColor,
        BlendFactor.SrcAlpha => BlendingFactor.One, // colours are premultiplied already
        BlendFactor.OneMinusSrcColor => BlendingFactor.OneMinusSrcColor,
        BlendFactor.DstAlpha => BlendingFactor.DstAlpha,
        BlendFactor.OneMinusDstAlpha => BlendingFactor.OneMinusDstAlpha,
        BlendFactor.SrcAlphaSaturate => BlendingFactor.SrcAlphaSaturate,
        BlendFactor.OneMinusSrcAlpha => BlendingFactor.OneMinusSrcAlpha,
        _ => BlendingFactor.One,
    };

    void SetValues(Program program, Shader shader, Material material)
    {
        int unit = 1;
        bool clearUnset = shader.Defines == "CLEAR_UNSET";
        for (int i = 0; i < shader.Properties.Length; i++)
        {
            var property = shader.Properties[i];
            int at = program.Values[i];
            var v = material.GetVector(property.Id);
            switch (property.Kind)
            {
                case PropertyKind.Texture:
                    var texture = material.GetTexture(property.Id);
                    uint id = texture is not null ? texture.Handle : clearUnset ? clear : white;
                    gl.ActiveTexture(TextureUnit.Texture0 + unit);
                    gl.BindTexture(TextureTarget.Texture2D, id);
                    if (at >= 0) gl.Uniform1(at, unit);
                    if (program.Values[shader.Properties.Length + i] is >= 0 and var place) gl.Uniform4(place, v.X, v.Y, v.Z, v.W);
                    unit++;
                    break;
                case PropertyKind.Matrix:
                    var m = material.GetMatrix(property.Id);
                    gl.UniformMatrix4(at, 1, false, (float*)&m);
                    break;
                case PropertyKind.Float: gl.Uniform1(at, v.X); break;
                case PropertyKind.Color when property.Name.StartsWith("_Grayscale") && v.X > 1: gl.Uniform4(at, 1f, 1f, 1f, 1f); break;
                default: gl.Uniform4(at, v.X, v.Y, v.Z, v.W); break;
            }
        }
        gl.ActiveTexture(TextureUnit.Texture0);
    }

    Program Compile(Shader shader, bool tinted)
    {
        var code = new System.Text.StringBuilder("#version 330 core\nin vec2 v_uv;\nin vec4 v_color;\nuniform sampler2D _MainTex;\nout vec4 result;\n");
        bool special = shader.Code.Length > 0;
        if (special) code.Append("in vec2 v_world;\nin vec2 v_place;\nuniform vec4 _MainTex_ST;\n");
        foreach (var p in shader.Properties)
        {
            code.Append($"uniform {p.Kind switch { PropertyKind.Texture => "sampler2D", PropertyKind.Float => "float", PropertyKind.Matrix => "mat4", _ => "vec4" }} {p.Name};\n");
            if (p.Kind == PropertyKind.Texture) code.Append($"uniform vec4 {p.Name}_ST;\n");
        }
        // light greys lead to the highlight, the middle one is the base, black the outline
        code.Append("""
            vec4 tone(float g, vec3 base, vec3 high, vec3 line) {
                vec3 h = 0.6 * high + 0.4, l = 0.2 * line + 0.8 * base * vec3(0.66, 0.52, 0.50);
                return vec4(g >= 0.5 ? mix(base, h, (g - 0.5) * 2.0) : mix(l, base, g * 2.0), 1.0);
            }
            void main() {
                vec4 t = texture(_MainTex, v_uv);

            """);
        string grey = "t.r / max(t.a, 0.001)";
        if (!tinted) code.Append("vec4 c = t * v_color;\n#define RECOLOR(q) c.rgb *= (q)\n");
        else if (shader.HasThreeColors)
        {
            string prefix = shader.Has("_BaseColor") ? "_" : "_Grayscale";
            code.Append($"vec4 c = tone({grey}, {prefix}BaseColor.rgb, {prefix}HighlightColor.rgb, {prefix}OutlineColor.rgb) * t.a * v_color;\n#define RECOLOR(q)\n");
        }
        else code.Append($"vec4 c = tone({grey}, v_color.rgb / max(v_color.a, 0.001), vec3(1.0), vec3(0.0)) * t.a * v_color.a;\n#define RECOLOR(q) c = tone({grey}, (q), vec3(1.0), vec3(0.0)) * t.a * v_color.a\n");
        code.Append(shader.Code).Append("\nresult = c;\n}\n");
        uint id = gl.CreateProgram();
        uint vertex = Compile(ShaderType.VertexShader, special ? VertexCode.Replace("core\n", "core\n#define SPECIAL\n") : VertexCode, shader), fragment = Compile(ShaderType.FragmentShader, code.ToString(), shader);
        gl.AttachShader(id, vertex);
        gl.AttachShader(id, fragment);
        gl.LinkProgram(id);
        if (gl.GetProgram(id, ProgramPropertyARB.LinkStatus) == 0) Log.Error($"The shader '{shader.Name}' does not link: {gl.GetProgramInfoLog(id)}");
        gl.DeleteShader(vertex);
        gl.DeleteShader(fragment);
        gl.UseProgram(id);
        used = null;
        gl.Uniform1(gl.GetUniformLocation(id, "_MainTex"), 0);
        if (special) gl.Uniform4(gl.GetUniformLocation(id, "_MainTex_ST"), 1f, 1f, 0f, 0f);
        return new Program(id)
        {
            Axes = gl.GetUniformLocation(id, "axes"),
            Origin = gl.GetUniformLocation(id, "origin"),
            Values = [.. shader.Properties.Select(p => gl.GetUniformLocation(id, p.Name)), .. shader.Properties.Select(p => gl.GetUniformLocation(id, p.Name + "_ST"))],
        };
    }

    uint Compile(ShaderType type, string code, Shader shader)
    {
        uint id = gl.CreateShader(type);
        gl.ShaderSource(id, code);
        gl.CompileShader(id);
        if (gl.GetShader(id, ShaderParameterName.CompileStatus) == 0) Log.Error($"The shader '{shader.Name}' does not compile: {gl.GetShaderInfoLog(id)}");
        return id;
    }

    public void Read(AreaInt pixels, void* into) => gl.ReadPixels(pixels.X, pixels.Y, (uint)pixels.Width, (uint)pixels.Height, PixelFormat.Rgba, PixelType.UnsignedByte, into);

    public void Copy(uint fromTarget, uint toTarget, int width, int height)
    {
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, fromTarget);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, toTarget);
        gl.BlitFramebuffer(0, 0, width, height, 0, 0, width, height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, boundTarget);
    }

    /// <summary>An error since the last call, for debug builds once a frame.</summary>
    public string? Error => gl.GetError() is var e && e != GLEnum.NoError ? e.ToString() : null;
}
