namespace Peers.Publishing;

/// <summary>What farmers say to each other, in English and Chinese. Phrases are put in each other's place, and the rest of a text stays.</summary>
public static class PhraseBook
{
    private static readonly (string English, string Chinese)[] phrases =
    [
        ("Good morning", "早上好"), ("Good evening", "晚上好"), ("Good night", "晚安"), ("Hello", "你好"), ("Goodbye", "再见"),
        ("Thank you", "谢谢"), ("You are welcome", "不客气"), ("Welcome", "欢迎"), ("Sorry", "对不起"), ("See you tomorrow", "明天见"),
        ("How are you", "最近好吗"), ("Can you help me", "你能帮我吗"), ("Let us be friends", "我们做朋友吧"),
        ("Come and visit my farm", "来我的农场看看"), ("Your farm is beautiful", "你的农场真漂亮"), ("Please guard my ship", "请为我的船护航"),
        ("The harvest is good", "收成很好"), ("I need", "我需要"), ("I sell", "我出售"),
        ("wheat", "小麦"), ("carrots", "胡萝卜"), ("eggs", "鸡蛋"), ("milk", "牛奶"), ("bread", "面包"), ("translated", "已翻译"),
    ];

    /// <summary>The text in a language; null when the book knows neither the language nor anything in the text.</summary>
    public static string? Translate(string text, string language)
    {
        bool toChinese = language.StartsWith("zh", StringComparison.Ordinal);
        if (!toChinese && language != "en")
            return null;
        if (!phrases.Any(phrase => text.Contains(phrase.English, StringComparison.OrdinalIgnoreCase) || text.Contains(phrase.Chinese, StringComparison.Ordinal)))
            return null;

        foreach ((string english, string chinese) in phrases)
            text = toChinese ? text.Replace(english, chinese, StringComparison.OrdinalIgnoreCase) : text.Replace(chinese, english, StringComparison.Ordinal);
        return text;
    }
}
